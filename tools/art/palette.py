"""The colours of the whole game. Every picture is made of these ramps and of nothing else.

A ramp runs from its darkest tone to its brightest. Shadows lean towards violet and lights towards yellow, so that
things of different colours still stand in the same light. The first tone is also the ramp's outline: soft, never black.
"""


def _ramp(text):
    return [tuple(int(tone[i:i + 2], 16) for i in (0, 2, 4)) for tone in text.split()]


INK = (16, 12, 22)          # the dark behind everything

RAMPS = {
    # name       outline  dark ........................ bright
    "rock":    _ramp("1b1826 2b2838 3e3b4d 565467 73727f 97969b bdbab4"),
    "cave":    _ramp("17131f 251f2e 382f3f 4e4250 695a61 877774 a99988"),
    "dirt":    _ramp("1f1519 33221f 4a3129 634434 7e5a41 9b7552 b8946a"),
    # grounds: three middle tones close together, so that a floor stays calm under those who walk on it
    "soil":    _ramp("1b1622 2d2534 3d3342 463a4a 514453 6b5b62 8d7c79"),
    "trodden": _ramp("211819 382a2a 4f3d38 655045 7c6455 957c67 b09880"),
    "earth":   _ramp("2a1b1c 4b322b 684839 745242 815d48 9d7757 bc986d"),
    "turf":    _ramp("11221f 1d3a2b 2b5335 315c38 39673b 53823f 83a852"),
    "scree":   _ramp("1b1826 2d2a39 413f50 4b495a 575565 717080 96959c"),
    "clay":    _ramp("2a1518 4a2320 6e372a 935038 b57049 d1955f e8bb82"),
    "wood":    _ramp("22141a 3a2220 573529 764c33 976a42 b78b58 d6b27c"),
    "grass":   _ramp("10201f 18322a 234a30 356637 52833c 7ba247 aac25c"),
    "leaf":    _ramp("0f1d22 15302f 1d4a38 2c6840 47894a 74ab55 b0ce6c"),
    "pine":    _ramp("0e1820 13272c 1a3d38 265743 3a744f 5d945c 91b670"),
    "autumn":  _ramp("2a121a 4c1f20 783427 a6512b cf7a34 eaa94a f7d67c"),
    "water":   _ramp("0d1a2b 13283c 1a3b50 225264 2f6f78 4b938c 86c0ab"),
    "lake":    _ramp("10203b 173253 1f4a70 2b678c 4089a4 6cb0bb b0dcd2"),
    "ice":     _ramp("1d2c4c 2d4c75 46749c 6b9fbf 99c7d8 c8e6e8 f1fbf6"),
    "skin":    _ramp("3a1c24 6a3433 96533f bf7c58 dfa578 f3cb9c fde9c4"),
    "tan":     _ramp("2c151d 4d2729 744034 9c6044 c08559 dba977 f0cd9f"),
    "umber":   _ramp("1f1118 361e22 532f2b 734636 936148 b38162 d0a585"),
    "bone":    _ramp("2d2729 4d4544 756b62 9d9280 c3b89e e2d9bd f8f2da"),
    "ash":     _ramp("201d28 383440 56525d 7a767d a09c9d c5c1ba e8e5d9"),
    "steel":   _ramp("191b2b 2b3044 444c62 667186 8f9cab bccad0 eef5f0"),
    "gold":    _ramp("32181c 5d3020 8d5526 bd8230 e2b046 f6d976 fff6be"),
    "copper":  _ramp("2b1319 512420 7d3f2c aa613c cf8a55 ebb57f fbe0b4"),
    "fire":    _ramp("4a1420 8a2420 c9431f ed7426 fba73a ffd765 fff6c0"),
    "red":     _ramp("29101d 4a1626 731f2d a03034 c74b3f e37a5a f4b08a"),
    "wine":    _ramp("1f1020 38172f 57213f 7b3150 a14a65 c77386 e8aab0"),
    "violet":  _ramp("1c1431 2d204c 45316d 63498f 8769b0 b092cd dcc6e8"),
    "blue":    _ramp("131733 1d2650 2b3b74 3d5798 567cb8 81a8d2 bcd6e8"),
    "teal":    _ramp("0f1f2b 163540 1e5156 2c726b 479680 79ba98 bbdfb8"),
    "green":   _ramp("13211f 1d3a29 2b5934 437b3c 689e47 9bc25c d6e58a"),
    "slime":   _ramp("13281f 1d4a2c 2b7238 479c42 78c44d b4e267 ecfaa6"),
    "glow":    _ramp("122b3b 175059 1f7f7a 3bb393 74dfa8 baf7c2 f4ffe6"),
    "ember":   _ramp("1d1217 321a1c 552620 863a24 be5c2b ea913c ffcf70"),
    "rat":     _ramp("1c161c 30262a 483a3b 65534e 857065 a79381 cab9a0"),
    "fur":     _ramp("1d1622 30253a 483852 65506c 866f88 a994a4 cdbfc4"),
    "black":   _ramp("100c16 1a1522 272031 383043 4f465b 6e6578 958d99"),
    "straw":   _ramp("2f1d1b 573722 84592d b3843d d8ae58 f0d284 fdf0bb"),
    "linen":   _ramp("2b2228 4c3f41 76665d a08f7b c5b598 e2d5b6 f7eed3"),
    "stonely": _ramp("24232c 3b3a44 56555e 74737a 939297 b3b2b2 d2d0ca"),
}

LINE, DARK, LOW, MID, HIGH, LIGHT, SHINE = range(7)


def tone(ramp, step):
    """One colour of a ramp; steps beyond its ends give its ends."""
    return RAMPS[ramp][max(0, min(len(RAMPS[ramp]) - 1, int(step)))]
