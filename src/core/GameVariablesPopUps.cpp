/*
 * Shows short texts over things in the world or at fixed places on the screen, and moves or swells
 * single elements of the interface. TriggerPopUp starts CreatePopUpText, which waits, copies the
 * pop-up template, places the copy over its target, styles the child chosen by popupIndex and
 * hands it to a holder. The fixed texts all go through ShowAndFade, which sets one existing label
 * and its fader anew. What waits or moves is a routine, and the things it works on may vanish
 * between two frames, so they are tested again after waiting.
 */
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "platform/Animator.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/CombatTextRiser.h"
#include "presentation/FadeToNothing.h"
#include "text/LocalizationHelper.h"
#include "text/LocalizedUIText.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

static Handle<Object> MainCanvas() { return Shown().mainCanvas; }

// ---- Pop-ups

static void PlaceOver(Object& popUp, const Object& location, Vec3 offset, bool screenSpace) {
    // In screen space the location already lies on the canvas and its position is used as it is.
    // Otherwise it is a place in the world, which the camera has to turn into a place on the
    // screen. Both ways drop the depth.
    if (screenSpace) {
        popUp.SetParent(MainCanvas());
        popUp.SetPosition(Vec3(Vec2(location.Position() + offset)));
        popUp.SetLocalScale({1, 1, 1});
    } else {
        popUp.SetParent(MainCanvas(), false);
        popUp.SetPosition(Vec3(Vec2(Tracker::ST->cameraController->thisCamera->WorldToScreen(location.Position() + offset))));
    }
}

static void StyleText(Object& style, int kind, float textScale, float modScale, Color color, Color outline, bool unscaled) {
    TextGraphic& text = *style.Get<TextGraphic>();
    text.color = color.WithAlpha(1);
    if (kind == 0) {
        text.fontSize = HalfEven(textScale * text.fontSize);
        text.maxSize = HalfEven(textScale * text.fontSize);
    }
    if (text.outline > 0) {
        // The order decides: an unscaled text gets half-transparent black, but an outline colour
        // that was given replaces it. An alpha of exactly 1 counts as no colour given, so a fully
        // opaque outline cannot be asked for here.
        if (unscaled) text.outlineColor = {0, 0, 0, 0.5f};
        if (outline.a != 1) text.outlineColor = outline;
    }
    Element& frame = *style.Get<Element>();
    frame.SetSize(frame.Size() * textScale);
    style.SetLocalScale(style.LocalScale() * modScale);
}

Routine GameVariables::CreatePopUpText(std::string text, Handle<Object> location, Vec3 posOffset, float textScale, float modScale, Color setColor,
                                             Color outlineColor, bool fade, bool screenSpace, float delayTime, bool unscaled, int popupIndex, bool, bool) {
    // Tested before the wait and once more after it, because the target may be destroyed in the
    // meantime. Text and handles come by value, so they last as long as the routine.
    if (!location) co_return;
    // In combat the delay follows the game's time, elsewhere real time. Which of them applies is
    // settled here, once, even if combat starts or ends during the wait.
    if (SceneController::sceneController->inCombat) co_await Seconds(delayTime);
    else co_await RealSeconds(delayTime);
    if (!location) co_return;
    // The index picks a child of the template, so it is checked before anything is copied and a
    // wrong one leaves nothing behind on the screen.
    if (popupIndex < 0 || popupIndex > 3) {
        Log::Warning("Invalid popup index: ", popupIndex);
        co_return;
    }
    const Handle<Object> popUp = Variables().popUpGameObject->object.Copy();
    popUp->SetActive(true);
    Object& style = *popUp->Child(popupIndex);
    PlaceOver(*popUp, *location, posOffset, screenSpace);
    popUp->Get<CombatTextRiser>()->SetText(text, popupIndex);
    if (const Handle<Animator> animator = style.Get<Animator>()) {
        animator->SetEnabled(fade);
        if (unscaled) animator->unscaledTime = true;
    }
    // Kind 3 is scaled as a whole and ignores colours and textScale. For the others the style
    // alone is changed, not the pop-up around it.
    if (popupIndex == 3) popUp->SetLocalScale({modScale, modScale, modScale});
    else StyleText(style, popupIndex, textScale, modScale, setColor, outlineColor, unscaled);
    popUp->SetParent(unscaled ? Variables().topPopUpHolder : Variables().popUpHolder);

    // The language has its own fonts, and may have put its own text there.
    if (const Handle<LocalizedUIText> localized = style.Get<LocalizedUIText>(); localized && (popupIndex == 1 || popupIndex == 2)) {
        // The text is written again after the refresh, which might have replaced it, and the
        // fitting comes last so that it works with the final text.
        localized->RefreshText();
        style.Get<TextGraphic>()->text = text;
        localized->ApplyCJKBestFit();
    }
}

void GameVariables::TriggerPopUp(const std::string& text, Handle<Object> location, Vec3 posOffset, float textScale, float modScale, Color setColor, Color outlineColor,
                                       bool fade, bool screenSpace, float delayTime, bool unscaled, int fontIndex, bool) {
    Run(CreatePopUpText(text, location, posOffset, textScale, modScale, setColor, outlineColor, fade, screenSpace, delayTime, unscaled, fontIndex, false, false));
}

void GameVariables::WarnParty(const std::string& english) {
    static constexpr Color yellow{1, 235 / 255.f, 4 / 255.f, 1};
    // The English text is also what the translation is looked up by, so a change in its wording
    // has to be made in the table as well.
    PopUp{.text = LocalizationHelper::GetPopUp(english, "PopUps_Main"), .over = Tracker::ST->player, .size = 2, .color = yellow,
        .kind = PopUp::News}.Show();
}

// ---- Texts with a place of their own

static FadeToNothing& ShowAndFade(TextGraphic& text, const std::string& textToShow, Color color, float delay) {
    text.color = color;
    text.text = textToShow;
    FadeToNothing& fader = *text.Get<FadeToNothing>();
    // The fader gets the same colour as the label, so that a text shown again while the last one
    // fades starts from full strength. The object is switched on after its text and colour are
    // set.
    fader.objectAlpha = color;
    fader.SetEnabled(true);
    fader.delay = delay;
    text.object.SetActive(true);
    return fader;
}

// All four labels fade in real time, and each must carry a FadeToNothing of its own.
void GameVariables::ShowSaveText(const std::string& textToShow, Color colorToShow, float fadeDelay) { ShowAndFade(*Tracker::ST->saveText, textToShow, colorToShow, fadeDelay).realTime = true; }
void GameVariables::ShowAlertText(const std::string& textToShow, Color colorToShow, float fadeDelay) { ShowAndFade(*Tracker::ST->alertText, textToShow, colorToShow, fadeDelay).realTime = true; }
void GameVariables::ShowOverTopText(const std::string& textToShow, Color colorToShow, float fadeDelay) { ShowAndFade(*Tracker::ST->overTopText, textToShow, colorToShow, fadeDelay).realTime = true; }
void GameVariables::ShowEndingText(const std::string& textToShow, Color colorToShow, float fadeDelay) { ShowAndFade(*Tracker::ST->endingText, textToShow, colorToShow, fadeDelay).realTime = true; }

// ---- Elements that move

Routine GameVariables::PopObject(Handle<Object> popIt, float destinationSize, float speed) {
    // A copy without children swells and fades, and the element itself is never changed. Size and
    // colour are read once, so the copy can be destroyed freely.
    const Handle<Object> flash = popIt->Copy(popIt->Position());
    flash->DestroyChildren();
    flash->SetParent(MainCanvas());
    const Vec3 size = popIt->LocalScale();
    flash->SetLocalScale(size);
    const Vec3 goal{size.x * destinationSize, size.y * destinationSize, 1};
    Image& image = *flash->Get<Image>();
    Color color = image.color;
    for (;;) {
        co_await EndOfFrame;
        // The copy hangs on the main canvas and may be gone after a frame, so this has to come
        // before its scale is read.
        if (!flash) co_return;
        if (flash->LocalScale().x >= 0.95f * destinationSize || color.a <= 0.05f) {
            flash->Destroy();
            co_return;
        }
        flash->SetLocalScale(Blend(flash->LocalScale(), goal, speed * Time::realFrame));
        // At 3 per second an opaque image falls from 1 to 0.05 in about a third of a second, and
        // that ends the flash at the latest, however slowly it grows.
        color.a = MoveTowards(color.a, 0, 3 * Time::realFrame);
        image.color = color;
    }
}

Routine GameVariables::SlowDropUIOBject(Handle<Image> itemToDrop, float dropDistance, Vec2 destination, float speed) {
    Object& thing = itemToDrop->object;
    // For a destination of 100 and a dropDistance of 50 it starts at 150. With a distance of 0 the
    // loop below is never entered and the colour stays as it was.
    thing.SetPosition({destination.x, destination.y + dropDistance});
    thing.SetActive(true);
    float timer = 0;
    // The handle is tested first, because thing is a plain reference and must not be used once the
    // image is gone.
    while (itemToDrop && thing.Position().y != destination.y) {
        thing.SetPosition(Blend(thing.Position(), Vec3(destination), speed * Time::realFrame));
        itemToDrop->color = {1, 1, 1, timer};
        // The timer is the alpha of the next frame: at a speed of 4 the image is opaque after a
        // quarter of a second.
        timer += speed * Time::realFrame;
        // Within 2 units the movement counts as finished, and the thing is left where it is rather
        // than set onto the destination.
        if (std::abs(thing.Position().y - destination.y) < 2) co_return;
        co_await EndOfFrame;
    }
}

void GameVariables::ChangeSizeOverTime(Handle<Object> objectToChange, float speed, float targetSize) {
    Run(GF::ChangeSizeOverTime(objectToChange, speed, targetSize, 0, false));
}
