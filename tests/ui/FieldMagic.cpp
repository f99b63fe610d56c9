/*
 * Drives spells cast outside battle through the real pages: a row is picked, the act button
 * pressed, and a party portrait then names the target. The fixture wounds the leader and opens the
 * caster's page of spells, so each test starts from there. Between the button and the portrait the
 * spell is pending in the shared SpellDetails, whose castingSpell flag the tests read beside mana
 * and Time::scale. Mana is paid when a target is accepted, not when the spell is chosen.
 */
#include "combat/GFPools.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemUseController.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Play.h"
#include "ui/Bag.h"
#include "ui/HeroPages.h"
#include "ui/PickList.h"

namespace {

// Veriviv has opened the page of spells, and the leader is wounded.
struct FieldMagic : Play {
    EntityStats &leader = *Party().allCharacterStats[0], &caster = *Party().allCharacterStats[2];
    SpellDetails& spells = *Tracker::ST->spellDetails;
    // The loss is the leader's total minus 5, so a total of 12 loses 7 and 5 remain. The frames
    // after each press let the interface catch up before the next child is looked up.
    FieldMagic() {
        GF::CalcualteHPLoss(leader, int(leader.totalHitPoints) - 5);
        PressPortrait(2);
        stage.Frames(20);
        Press(*Shown().inventoryUIElements[0]->Child("Learning"));
        stage.Frames(5);
        Press(*Shown().combatSkillsDisplay->Child("Spells"));
        stage.Frames(5);
    }
    static SpellPage& Page() { return *Shown().combatSkillsDisplay->GetInChildren<SpellPage>(); }
    void PressPortrait(int slot) { Press(*Shown().ui_playerSlots[slot]); }
    void Cast(std::string_view title) {
        // The title must match the whole text of the row. FAIL leaves only Cast, not the test that
        // called it, so a missing row is usually followed by more failures there.
        for (const Handle<Object>& row : Page().rows->Children()) {
            if (row->Child("Name")->Get<TextGraphic>()->text != title) continue;
            Press(*row);
            return Press(Page().actButton->object);
        }
        FAIL() << "no row " << title;
    }
};

TEST_F(FieldMagic, HealsWhomThePlayerChooses) {
    // The reference is kept across the cast so that percentLearned can be compared with its value
    // before it.
    const Ref<SpellBase> heal = Parser::GetSpellBase(caster.skillsHolder->mySpells, "Heal");
    const float mana = caster.totalManaPoints, learned = heal->percentLearned;
    Cast("Heal");
    Look("whom");
    PressPortrait(2);                                               // has no wound: the spell goes on waiting, and costs nothing
    Look("refused");
    EXPECT_TRUE(spells.castingSpell);
    EXPECT_EQ(caster.totalManaPoints, mana);

    PressPortrait(0);
    Look("healed");
    EXPECT_EQ(leader.totalHitPoints, std::min(20.f, leader.totalMaxHP));
    // One cast costs 4. The refused portrait before it must have added nothing, or the difference
    // would be larger.
    EXPECT_EQ(caster.totalManaPoints, mana - 4);
    EXPECT_GT(heal->percentLearned, learned);
    // While a spell waits, a portrait is a target and not a choice of sheet, so the caster's sheet
    // stays open.
    EXPECT_EQ(Shown().characterStats, Party().allCharacterStats[2]);

    GF::CalcualteHPLoss(leader, 10);
    Cast("Heal");
    Shown().Bags().CloseInventory();                                       // nobody is healed by it, and the world goes on
    stage.Frames(5);
    EXPECT_FALSE(spells.castingSpell || Shown().inventoryToggle);
    EXPECT_EQ(caster.totalManaPoints, mana - 4);
    EXPECT_EQ(Time::scale, 1);

    // Repeating needs no page: the last spell waits for a target again and the world stands still
    // meanwhile. Two paid casts make 8, since the one given up was free.
    spells.RepeatSpell();
    stage.Frames(3);
    EXPECT_EQ(Time::scale, 0);
    Look("again");
    PressPortrait(0);
    Look("world");
    EXPECT_EQ(caster.totalManaPoints, mana - 8);
    EXPECT_EQ(Time::scale, 1);
}

// Though the leader's own figure is hidden: after loading it is shown in battles, too.
TEST_F(FieldMagic, ATonicIsNotedWithItsIcon) {
    // The test changes the record when bonuses are checked, so it works on a deep copy and leaves
    // the template as it was.
    const Ref<ItemBase> tonic = DeepCopy(Content::Template("Prefabs/Items/Potion/tonic_1-1")->Get<ItemHolder>()->itemBase);
    tonic->itemAttributeModifiers[0]->CheckForBonuses(tonic);       // its card was read
    const int before = leader.statChange.Count();
    Object::Make("invoker")->Add<ItemUseController>()->InvokeItemUse(tonic, leader);
    // It must stop here if nothing was added, because Last() would then be some other entry, or
    // none.
    ASSERT_GT(leader.statChange.Count(), before);
    EXPECT_FALSE(leader.statChange.Last()->SB->buffIconName.IsEmpty());
}

// A quest may raise a level while nobody looks at the sheet.
TEST_F(FieldMagic, HealsAfterAGainedLevel) {
    Party().EXPTrigger(50, 0);
    ASSERT_GT(leader.LVL, 1);
    GF::CalcualteHPLoss(leader, 5);
    const float before = leader.totalHitPoints;
    Cast("Heal");
    PressPortrait(0);
    EXPECT_GT(leader.totalHitPoints, before);
    // The upper bound matters as much as the gain: healing after a new level must respect the
    // current maximum.
    EXPECT_LE(leader.totalHitPoints, leader.totalMaxHP);
}

TEST_F(FieldMagic, ProtectsForTheNextBattle) {
    Party().AddSpellsToHero(2, {"ElementalShield"}, true);
    caster.SPI = 14;                                                // so strong a spell needs it
    caster.CalculateEquipmentBonuses();
    // The page was opened before the spell was given, so it is turned to again and its own list
    // shown before Cast looks for the row.
    Press(*Shown().combatSkillsDisplay->Child("Spells"));
    Page().ShowOwn();
    const float fire = leader.resistFire;
    // A copy is needed, since the live list grows with the cast and could no longer tell old
    // entries from new ones.
    const List<Handle<StatChange>> before = leader.statChange.Copy();           // what its traits do
    Cast("Elemental Shield");
    PressPortrait(0);
    // The one spell adds four entries, and each new one lasts 5 plus the caster's modifier: with a
    // modifier of 2, that is 7.
    ASSERT_EQ(leader.statChange.Count(), before.Count() + 4);
    for (const Handle<StatChange>& shield : leader.statChange) if (!before.Contains(shield)) EXPECT_EQ(shield->SB->statTimer, 5 + caster.modTransmutationMagic) << shield->SB->statChangeTitle;
    EXPECT_GE(leader.resistFire, fire + 5);

    GF::CalcualteMPLoss(caster, 9999);
    Cast("Elemental Shield");
    Look("no mana");
    EXPECT_FALSE(spells.castingSpell);
    Shown().Bags().CloseInventory();
    stage.Frames(20);
    Look("shielded");
}

TEST_F(FieldMagic, CanBeCastAgainWhileThereIsMana) {
    // This first cast makes Heal the spell that RepeatSpell takes up later.
    Cast("Heal");
    PressPortrait(0);
    Shown().Bags().CloseInventory();
    stage.Frames(5);
    GF::CalcualteHPLoss(leader, 5);
    // The order matters: the refused case comes first, and the accepted one leaves the spell
    // waiting, which the next RepeatSpell then cancels.
    for (const bool isLearned : {false, true}) {                    // the book that lent it was put away
        spells.thisSpell->isLearned = isLearned;
        spells.thisSpell->inSpellBook = false;
        spells.RepeatSpell();
        EXPECT_EQ(spells.castingSpell, isLearned);
    }
    spells.RepeatSpell();
    EXPECT_FALSE(spells.castingSpell) << "the same key gives it up";
    Dropdown& menu = *Shown().actionDropdown;
    // Mana is drained in the second round and not given back, so the case with mana has to come
    // first.
    for (const bool hasMana : {true, false}) {
        if (!hasMana) GF::CalcualteMPLoss(caster, 9999);
        menu.Show();
        stage.Frames(2);
        Look("cast_again");
        const Object& row = *menu.object.Child("Dropdown List")->Child(0)->Child(0)->Children().Last();
        const Image& picture = *row.Child("Item Image")->Get<Image>();
        ASSERT_TRUE(picture.IsEnabled() && picture.sprite);
        EXPECT_NE(picture.sprite->name.find("Heal"), std::string::npos);
        EXPECT_EQ(picture.color.a, hasMana ? 1 : 0.25f);
        EXPECT_EQ(row.Get<Toggle>()->interactable, hasMana);
        menu.Hide();
        stage.Frames(2);
    }
}

// Whoever knows them all
TEST_F(FieldMagic, OffersALongRowOnTheScreen) {
    for (const Ref<SpellBase>& spell : Saved().defaultSkillsHolder->mySpells) Party().AddSpellsToHero(2, {spell->skillName}, true);
    Shown().Bags().CloseInventory();
    stage.Frames(5);
    Shown().pickList->ShowSpells();
    stage.Frames(2);
    Look("all_spells");
    const List<Handle<Object>> buttons = Shown().skillAbilitySpellButtonHolder->Children();
    // With fewer buttons the row might fit by itself and the check of the right edge would prove
    // little.
    ASSERT_GT(buttons.Count(), 20);
    for (const Handle<Object>& button : buttons) EXPECT_LE(Element::Of(*button)->WorldCorners()[2].x, float(Screen::width)) << button->name;
}

}
