/*
 * Rebuilds the row of portraits that shows the turn order. PopulateTurnOrderIcons clears the old
 * copies, copies the frame once for each fighter still alive, and lets ShowFace fill each copy
 * with the creature's sprite, size and tint. FitIntoFrame cancels the scale that ShowFace sets, so
 * that unlike sprites end up equally large. PlaceBar comes last, since it needs the number of
 * portraits and moves the holder with all of them in it.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Device.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Material.h"
#include "platform/NumberText.h"
#include "platform/Screen.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// Of the pattern: the face, and two marks as far apart as two portraits are.
enum { face, upperMark, lowerMark };

// The screen's lower edge is the system's: the bar is made smaller to stand above it.
static bool IsEdgeTaken() { return Saved().onApple && Device::SafeArea().low.y > 1; }

void CombatCycler::PopulateTurnOrderIcons() {
    const Handle<Object> holder = Shown().InBattle().turnOrderHolder, frame = Shown().InBattle().turnOrderFrame;
    if (!holder || !frame) return;
    const List<Handle<Object>> before = holder->Children();
    // The count starts at 1: the holder's first child stays through every rebuild.
    for (int i = 1; i < before.Count(); ++i) {
        before[i]->SetActive(false);
        before[i]->Destroy();
    }
    // PlaceBar shrinks the holder in this case. The copies below take their own scale from the
    // holder, so the shrunken size of the last bar must be gone before they are made.
    if (IsEdgeTaken()) holder->SetLocalScale({1, 1, 1});
    const Vec3 first = frame->Position();
    const float step = std::abs(frame->Child(upperMark)->Position().y - frame->Child(lowerMark)->Position().y);
    int placed = 0;
    // i counts all fighters, placed only the living. With three fighters and the second dead, the
    // portraits are named 0 and 2 but stand at first.x and first.x + step, without a gap.
    for (int i = 0; i < allCombatController.Count(); ++i) {
        const Handle<CombatController> fighter = allCombatController[i];
        if (!fighter || fighter->isDead) continue;
        const Handle<Object> portrait = frame->Copy(holder);
        portrait->name = NumberText(i);
        portrait->SetPosition({first.x + step * float(placed++), first.y, first.z});
        portrait->SetLocalScale(holder->LocalScale());
        portrait->SetActive(true);
        ShowFace(*portrait->Child(face), *fighter);
        // entityCycleNum is a place in allCombatController, so it is compared with i and not with
        // placed.
        if (i == entityCycleNum) portrait->Get<Image>()->sprite = holder->Get<Image>()->sprite;
        GF::SetPivot(portrait->Get<Element>(), {0.5f, 0.5f});
    }
    PlaceBar(first, step, placed);
    holder->SetActive(true);
    Log::Line("Populated Turn Order Icons");
}

// Sheets leave very different room around their creatures, which all fill their frames here. Only brutes stand out, and only a little: more
// would leave nothing but their skin.
static void FitIntoFrame(Element& face, const Sprite& body, float iconSize, float brute) {
    static constexpr float edges = 8;
    const Box seen = body.VisiblePart();
    // The longer side of the visible part decides. A frame 72 wide leaves 64, and a visible part
    // of 32 by 16 gets a zoom of 2.
    const float room = face.object.Parent()->Get<Element>()->Width() - edges, zoom = room / std::max(seen.Size().x, seen.Size().y);
    constexpr float most = 1.2f;
    const float seenBrute = std::min(brute, most);
    // ShowFace scales the face by iconSize * brute, so both are divided out here and neither may
    // be 0. With zoom 2, iconSize 2 and brute 1.5, a 64 wide sprite is set to 51.2, which the
    // scale of 3 turns into 153.6, or 64 * 2 * 1.2.
    face.SetSize(body.size * (zoom / iconSize * seenBrute / brute));
    // Moves the middle of the visible part to where the middle of the sheet would be. The face's
    // own scale does not act on its position, so nothing is divided out here.
    face.anchoredPosition = (body.size * 0.5f - seen.Centre()) * (zoom * seenBrute);
}

void CombatCycler::ShowFace(Object& portrait, const CombatController& fighter) const {
    Image& picture = *portrait.Get<Image>();
    const float size = fighter.entityStats->iconSize * fighter.brute;
    // Without sprites the picture keeps what the copied frame had, and only scale and tint follow.
    if (const List<Ref<Sprite>>& body = fighter.entityController->mySprites; !body.IsEmpty()) {
        picture.sprite = body[0];
        FitIntoFrame(*portrait.Get<Element>(), *body[0], fighter.entityStats->iconSize, fighter.brute);
    }
    portrait.SetLocalScale({size, size, 1});
    constexpr float lastTinted = 1.5f;                              // larger ones have their own colours on the field, too
    if (fighter.brute <= 1 || fighter.brute > lastTinted) return;
    // A brute of 1.2 takes HSV, one of 1.4 takes HSV2.
    const Vec3 color = fighter.brute > 1.25f ? fighter.HSV2 : fighter.HSV;
    const Ref<Material> common = Variables().combatIconMat;
    // Each tinted portrait needs a material of its own: written into the common one, the colour
    // would show on everything that uses it.
    const Ref<Material> skin = common ? DeepCopy(common) : New<Material>();
    skin->SetFloat(ParameterIds::bruteH, color.x);
    skin->SetFloat(ParameterIds::bruteS, color.y);
    skin->SetFloat(ParameterIds::bruteV, color.z);
    picture.material = skin;
}

// In the middle of the screen.
void CombatCycler::PlaceBar(Vec3 firstPlace, float step, int portraits) {
    // Not checked again: PopulateTurnOrderIcons returns early if there is no holder.
    Object& holder = *Shown().InBattle().turnOrderHolder;
    float x = float(Screen::width) / 2 - step * float(allLivingEntitiesList.Count()) * 0.5f;
    if (IsEdgeTaken()) {
        // Up to 12 portraits the size is 0.85. From there it falls by 0.036 for one more: 0.814
        // with 13, 0.562 with 20.
        const float size = portraits + 1 < 14 ? 0.85f : 0.85f - 0.036f * float(std::min(portraits + 1, 112) - 13);
        holder.SetLocalScale({size, size, 1});
        const Handle<Object> screen = holder.Parent();
        const int next = holder.SiblingIndex() + 1;
        // Here the bar is lined up with the object that follows it under the same parent, if there
        // is one. With a step of 50 and five portraits, 100 goes off for half the row and 100
        // comes back for the two steps.
        x = (next < screen->ChildCount() ? screen->Child(next)->Position().x : x) - step * float(portraits - 1) / 2 + 2 * step;
    } else if (const Handle<Slider> dots = Tracker::ST->settingsController->dpiSlider) x -= Shown().canvasScale * 32 * dots->value;
    holder.SetPosition({x, firstPlace.y, firstPlace.z});
}
