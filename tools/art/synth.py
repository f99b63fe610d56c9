"""Making sounds from nothing: noise and tones, shaped and filtered, and written as OGG."""
import subprocess
import wave as wav
import tempfile
from pathlib import Path
import numpy as np
from files import CONTENT

RATE = 22050


def times(seconds, rate=RATE):
    return np.arange(int(seconds * rate)) / rate


def noise(seconds, seed, rate=RATE):
    return np.random.default_rng(seed).uniform(-1, 1, int(seconds * rate))


def filtered(sound, low=None, high=None, steep=2, peaks=(), rate=RATE):
    """Lets through what lies between two pitches; `peaks` are (pitch, width, gain) that ring out of it."""
    spectrum = np.fft.rfft(sound, len(sound) * 2)
    f = np.maximum(np.fft.rfftfreq(len(sound) * 2, 1 / rate), 1)
    gain = np.ones_like(f)
    if low:
        gain /= np.sqrt(1 + (low / f) ** (2 * steep))
    if high:
        gain /= np.sqrt(1 + (f / high) ** (2 * steep))
    for pitch, width, strength in peaks:
        gain += strength / (1 + ((f - pitch) / width) ** 2)
    return np.fft.irfft(spectrum * gain)[:len(sound)]


def fading(sound, attack=0.002, half=0.05, rate=RATE):
    """Rises within `attack` and then loses half of its strength every `half` seconds. The last 6 ms end it: a tone cut off ticks."""
    t = np.arange(len(sound)) / rate
    return sound * np.minimum(1, t / max(attack, 1e-5)) * 0.5 ** (np.maximum(0, t - attack) / half) * np.minimum(1, t[::-1] / 0.006)


def pressed(sound, by):
    """Louder without a higher peak: what is soft comes up to what is loud."""
    return np.tanh(sound / np.abs(sound).max() * by)


def tone(pitch, seconds, harmonics=(1,), rate=RATE, vibrato=0.0, glide=None):
    t = times(seconds, rate)
    f = np.full(len(t), float(pitch)) if glide is None else pitch * (glide / pitch) ** (t / seconds)
    if vibrato:
        f = f * (1 + vibrato * np.sin(2 * np.pi * 5.2 * t) * np.minimum(1, t / 0.3))
    phase = 2 * np.pi * np.cumsum(f) / rate
    return sum(strength * np.sin(phase * (k + 1)) for k, strength in enumerate(harmonics))


def mixed(seconds, *parts, rate=RATE):
    """Parts are (when, strength, sound)."""
    out = np.zeros(int(seconds * rate))
    for when, strength, sound in parts:
        start = int(when * rate)
        end = min(len(out), start + len(sound))
        if end > start:
            out[start:end] += strength * sound[:end - start]
    return out


def add(*sounds):
    """Together from their beginning, however long each is."""
    out = np.zeros(max(map(len, sounds)))
    for sound in sounds:
        out[:len(sound)] += sound
    return out


def write(path, sound, loudness=0.8, rate=RATE, quality=3, closed=False):
    """Scaled to its loudest point, with soft ends; `closed` leaves them alone, for what is played in a circle."""
    sound = np.asarray(sound, float)
    sound = sound / (np.abs(sound).max() or 1) * loudness
    if not closed:
        ends = min(len(sound) // 4, int(0.004 * rate))
        shape = np.ones(len(sound)); shape[-ends:] = np.linspace(1, 0, ends); shape[:ends // 4 + 1] = np.linspace(0, 1, ends // 4 + 1)
        sound = sound * (shape if sound.ndim == 1 else shape[:, None])
    file = CONTENT / "sounds" / (path + ".ogg")
    file.parent.mkdir(parents=True, exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        plain = Path(folder) / "sound.wav"
        with wav.open(str(plain), "wb") as out:
            out.setnchannels(1 if sound.ndim == 1 else 2)
            out.setsampwidth(2)
            out.setframerate(rate)
            out.writeframes((sound * 32767).astype("<i2").tobytes())
        subprocess.run(["oggenc", "--quiet", "--serial", "1", "-q", str(quality), "-o", str(file), str(plain)], check=True)
