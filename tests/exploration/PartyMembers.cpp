/*
 * Checks how heroes join and leave the party and what follows for everything that refers to them
 * by slot or by name. The fixture's Enter, Join and Dismiss change the party, and the tests then
 * compare its lists, the saved variables and the interface. Joining and leaving must keep these in
 * step, since the slots behind a leaver move up. The last two tests cover the question before a
 * dismissal and the remarks that heroes make about each other.
 */
#include "input/DismissController.h"
#include "platform/Label.h"
#include "story/CommentBase.h"
#include "story/CommentController.h"
#include "tests/exploration/Recruits.h"
#include "tutorial/TutorialManager.h"

namespace {

using PartyMembersTest = RecruitsTest;

TEST_F(PartyMembersTest, RecruitsAreAsGoodAsTheParty) {
    Enter();
    party.allCharacterStats[0]->LVL = 9;
    EntityStats& mage = Join("Veriviv");            // (9 + 1) / 2
    EXPECT_EQ(mage.LVL, 5);
    EXPECT_EQ(mage.skillPoints, 100 + 28) << "and what her last three levels brought";
    EXPECT_EQ(mage.hitPoints, mage.maxHP);
    EXPECT_TRUE(mage.heroBase->hasJoined);
    EXPECT_TRUE(mage.object.IsActive() && mage.entityController->followingPlayer);
    EXPECT_TRUE(IsInOrder());
    EXPECT_LT(Join("Reziri").skillPoints, 100) << "the first hero never was a recruit";

    // An unlikely value that no fresh calculation should produce. With the first hero raised to
    // 30, a level worked out again would also differ from the remembered 5, so the return shows
    // whether her own record is used.
    mage.skillPoints = 7;
    const int level = int(mage.LVL);
    Dismiss(1);
    party.allCharacterStats[0]->LVL = 30;
    const EntityStats& again = Join("Veriviv");
    EXPECT_EQ(again.LVL, level);
    EXPECT_EQ(again.skillPoints, 7);

    const int members = party.partyMembers.Count();
    // One name is already in the party and the other belongs to nobody. Both requests must be
    // ignored without a change to the list.
    for (const char* nobody : {"Veriviv", "Nobody"}) party.AddNewMemberToParty(nobody, true, "", false);
    EXPECT_EQ(party.partyMembers.Count(), members);
}

TEST_F(PartyMembersTest, WhoLeavesWalksBackToItsPlace) {
    // In the open the leaver walks home over several frames. With the place blocked she has to be
    // there at once.
    for (const bool isWalledIn : {false, true}) {
        SCOPED_TRACE(isWalledIn);
        Enter();
        Join("Veriviv");
        Join("Zezu");
        VariableBase& progress = *game.variables.myVariables;
        // The first aider is the one who leaves, so the index becomes 9999. The music index points
        // to the slot behind her and has to follow its hero from 2 to 1.
        progress.firstAidIndex = 1;
        progress.musicIndex = 2;
        game.ui.firstAider = party.partyMembers[1];
        if (isWalledIn) game.Block({6, 2}, "Obstructions", {2.5f, 2.5f});
        Dismiss(1);
        EXPECT_TRUE(IsInOrder());
        EXPECT_FALSE(game.ui.firstAider);
        EXPECT_EQ(progress.firstAidIndex, 9999);
        EXPECT_EQ(progress.musicIndex, 1);
        EXPECT_EQ(game.ui.currentCharacter->name, "Zezu") << "the next one is shown";
        const Handle<EntityController> mage = Find("Veriviv");
        ASSERT_TRUE(mage);
        EXPECT_TRUE(mage->entityStats->heroBase->waiting);
        // Names and positions are separate lists that are read side by side, so an entry missing
        // from one would shift the others.
        EXPECT_EQ(Record()._lookup_heroNames.Count(), Record()._lookup_heroLocX.Count());
        const auto isHome = [&] { return Distance(Vec2(mage->object.Position()), {6, 2}) < 0.1f; };
        EXPECT_EQ(isHome(), isWalledIn);
        // The loop ends on arrival and gives up after 600 frames, so a hero who is stuck fails the
        // next check instead of hanging the test.
        for (int frame = 0; frame < 600 && !isHome(); ++frame) game.Frames();
        EXPECT_TRUE(isHome());
        // Zezu has moved up into slot 1. After this Kara is alone, and the attempt to send her
        // away must be refused.
        Dismiss(1);
        EXPECT_EQ(game.ui.currentCharacter->name, "Kara");
        Dismiss(0);
        EXPECT_EQ(party.partyMembers.Count(), 1) << "somebody has to go on";
    }
}

TEST_F(PartyMembersTest, NobodyLeavesThePartyHelpless) {
    Enter();
    Join("Veriviv");
    DismissController& dialog = game.Add<DismissController>("dialog", game.tracker.object);
    dialog.titleText = game.Add<Label>("title", game.tracker.object);
    game.ui.dismissController = dialog;
    game.ui.currentTalker = party.partyMembers[1];
    // The flag turns into 0 or 1 hit points for the hero who would remain. The refusal is tried
    // first because nothing in the loop closes a dialog once it is open.
    for (const bool stands : {false, true}) {
        party.allCharacterStats[0]->hitPoints = stands;
        party.DismissPopUp();
        EXPECT_EQ(dialog.object.IsActive(), stands);
    }
    EXPECT_EQ(dialog.titleText->text, "Dismiss Veriviv?");
}

TEST_F(PartyMembersTest, EveryRemarkIsMadeOnce) {
    Enter();
    EntityStats& kara = *party.allCharacterStats[0];
    kara.entityController->mySprites = {New<Sprite>()};
    TutorialManager& panel = *Content::Template("Prefabs/Interface/banter_panel")->Copy()->Get<TutorialManager>();
    game.tracker.tutorialManager = panel;
    kara.commentController = *kara.object.Add<CommentController>();
    // Two remarks fit the reason that is asked for below. The one in the middle is about the same
    // hero but has another reason and must never be picked.
    for (const auto reason : {CommentBase::ReacReason::Rear, CommentBase::ReacReason::Leader, CommentBase::ReacReason::Rear}) {
        const Ref<CommentBase> remark = New<CommentBase>();
        remark->m_CharacterChoice = CommentBase::CharacterChoice::Zezu;
        remark->m_ReacReason = reason;
        kara.commentController->myComments.Add(remark);
    }
    const auto used = [&] {
        int count = 0;
        for (const Ref<CommentBase>& remark : kara.commentController->myComments) count += remark->hasBeenUsed;
        return count;
    };
    // The first two rounds use up one fitting remark each. The third finds none left, so the count
    // stays at 2.
    for (const int expected : {1, 2, 2}) {
        party.ProduceComment("Rear", "Zezu");
        // The panel still shows the first remark, so this call must not spend another. Hiding the
        // panel at the end of the round makes room for the next.
        party.ProduceComment("Rear", "Zezu");       // one at a time
        EXPECT_EQ(used(), expected);
        panel.object.SetActive(false);
    }
    EXPECT_FALSE(kara.commentController->myComments[1]->hasBeenUsed);
}

} // namespace
