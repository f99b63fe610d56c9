/*
 * Puts small pictures of effects on a fighter and finds the words for an effect.
 * GenerateBuffDebuff copies a template, enters the icon in the fighter's buffs and lets PlaceIcon
 * find it a spot. NameOfState recognises an effect by the beginning of an icon's object name or of
 * its effectName; failing both, it turns to the title of the change.
 */
#include "combat/GFStatusIcons.h"
#include "combat/CombatController.h"
#include "core/ParserRecords.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"

static constexpr std::string_view noPicture = "buff_null_1-1";

// The last place is never taken: whoever finds no other goes there.
static void PlaceIcon(const SpriteRenderer& icon, const CombatController& fighter) {
    const List<Vec3> places = fighter.buffLocations;
    const auto isTaken = [&](int place) {
        // With three places and an icon on the first, a new one goes to the second. Once the first
        // two are taken, all that follow share the third.
        if (place == places.Count() - 1) return false;
        // Icons named noPicture block no place, so another may be put on top of them.
        for (const Handle<SpriteRenderer>& other : fighter.buffs)
            if (other && other->object.name != noPicture && SamePlace(other->object.LocalPosition(), places[place])) return true;
        return false;
    };
    std::vector<int> free;
    for (int i = 0; i < places.Count(); ++i) if (!isTaken(i)) free.push_back(i);
    if (!free.empty()) icon.object.SetLocalPosition(places[free.front()]);
}

Handle<SpriteRenderer> GF::GenerateBuffDebuff(const std::string& buffName, Handle<CombatController> cC) {
    if (!cC) return nullptr;
    const std::string folder = "Prefabs/Effects/Buffs/", own = folder + buffName + "_1-1";
    // A name without a template of its own gets the one of noPicture.
    const Handle<Object> made = Content::Template(Content::HasTemplate(own) ? own : folder + std::string(noPicture))->Copy(Vec3{});
    // The parent comes before the place, as PlaceIcon sets a position relative to buffHolder.
    made->SetParent(cC->buffHolder);
    made->SetLocalScale({0.25f, 0.25f, 0.25f});
    const Handle<SpriteRenderer> icon = made->Get<SpriteRenderer>();
    cC->buffs.Add(icon);
    PlaceIcon(*icon, *cC);
    icon->sortingLayer = cC->mySpriteRenderer->sortingLayer;
    // One above the body in the same layer, or the body could cover it.
    icon->sortingOrder = cC->mySpriteRenderer->sortingOrder + 1;
    if (cC->hidden) icon->SetEnabled(false);
    return icon;
}

// ---- What they mean

struct Sign { std::string_view picture; const char* english; };
// picture is matched as a beginning: "buff_armor" fits "buff_armor_1-1", while "buff_speed"
// doesn't fit "debuff_speed_1-1". english is the key for the lookup in the pop-up texts.
static constexpr Sign signs[] = {
    {"buff_armor", "Hardened"},                 {"buff_critical", "Deadly aim"},            {"buff_damage", "Stronger blows"},
    {"buff_defense", "Well guarded"},           {"buff_speed", "Faster"},
    {"debuff_bleed", "Bleeding"},               {"debuff_blind", "Blinded"},                {"debuff_defense", "Badly guarded"},
    {"debuff_diminish", "Weakened"},            {"debuff_dodge", "Dodges badly"},           {"debuff_fear", "Frightened"},
    {"debuff_mana_bleed", "Loses mana"},        {"debuff_mark", "Marked"},                  {"debuff_mind", "Confused"},
    {"debuff_planemire", "Each step hurts"},    {"debuff_reflex", "Slow to react"},         {"debuff_resist_physical", "Unsteady"},
    {"debuff_ripple", "Will be pulled back"},   {"debuff_silenced", "Silenced"},            {"debuff_speed", "Slowed"},
    {"debuff_stun", "Stunned"},                 {"debuff_void_mark", "Marked by the void"}, {"debuff_wander_wall", "Leaves walls behind"},
    {"debuff_willpower", "Easy to sway"},
    // without an icon: they are seen on the body
    {"on_fire", "Burning"},                     {"mana_fire", "Mana on fire"},              {"poisoned", "Poisoned"},
    {"chilled", "Chilled"},                     {"bleeding", "Bleeding"},                   {"constricted", "Held fast"},
    {"rooted", "Rooted"},                       {"stunned", "Stunned"},
    {"blinded", "Blinded"},                     {"silenced", "Silenced"},
};

std::string GF::NameOfState(const StatChange& change) {
    const auto isShown = [&](std::string_view picture) {
        for (const Handle<SpriteRenderer>& icon : change.icons) if (icon && icon->object.name.starts_with(picture)) return true;
        return change.SB->effectName.starts_with(picture);
    };
    // If several icons fit, the order of the table decides, not that of the icons. change.SB must
    // be set, as its effectName is read whenever no icon fits.
    for (const Sign& sign : signs) if (isShown(sign.picture)) return LocalizationHelper::GetPopUp(sign.english, "PopUps_Main");
    // Songs add a word to their own name for what they do to each listener.
    std::string_view title = change.SB->statChangeTitle;
    constexpr std::string_view ofSongs = "Damage";
    // Turns "HymnDamage" into "Hymn", under which deeds and then traits are looked up.
    if (title.ends_with(ofSongs)) title.remove_suffix(ofSongs.size());
    const std::string deed = Parser::GetDeedName(title);
    return deed.empty() ? LocalizationHelper::GetTraitInfo(Parser::GetAllTraits(title), LocalizationHelper::TraitTextType::DisplayName, "Skills_Main") : deed;
}
