/*
 * Puts a speech bubble on a party portrait and fades it in and out. CreatePopUpChat fills a copy
 * of the template and makes it invisible; Start runs BeginFade, which destroys the bubble at the
 * end.
 */
#include "ui/PopUpChatController.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "ui/UIState.h"

DESCRIBE(PopUpChatController);

void PopUpChatController::CreatePopUpChat(int charIndex, const std::string& chatText, float delay, Color moodColor) {
    const List<Handle<Object>>& portraits = Shown().ui_playerSlots;
    if (charIndex < 0 || charIndex >= portraits.Count()) return;
    PopUpChatController& bubble = *Content::Template("Prefabs/Interface/pop_up_chat")->Copy(portraits[charIndex])->Get<PopUpChatController>();
    bubble.myText->text = chatText;
    bubble.delay = delay;
    bubble.fadeColor = moodColor;
    bubble.Show(0);
}

void PopUpChatController::Show(float alpha) const {
    myImage->color = fadeColor.WithAlpha(alpha);
    myText->color = myText->color.WithAlpha(alpha);
}

Routine PopUpChatController::BeginFade() {
    co_await RealSeconds(delay);
    // Alpha grows by real seconds, so this takes about one second. The loop stops short of full
    // alpha, which the next call sets.
    for (float alpha = 0; alpha < 1; alpha += Time::realFrame, co_await NextFrame) Show(alpha);
    Show(1);
    co_await RealSeconds(4);
    for (float alpha = 1; alpha > 0; alpha -= Time::realFrame, co_await NextFrame) Show(alpha);
    object.Destroy();
}
