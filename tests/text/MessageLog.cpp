/*
 * Builds a message log from its prefab on a bare canvas, gives it to a Tracker, and checks that
 * messages added through GF::AddMessage stand directly below each other. The lines are measured
 * from the last child backwards, so the inactive first line does not disturb the count. The test
 * goes round twice and empties the log by hand in between.
 */
#include "core/GFText.h"
#include "core/Tracker.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "tests/Stage.h"
#include "text/MessageQueuer.h"

namespace {

struct MessageLog : testing::Test {
    Stage stage;
    Handle<Object> lines;

    MessageLog() {
        Content::Open(contentFolder);
        const Handle<Object> screen = Object::Make("screen");
        screen->Add<Element>();
        screen->Add<Canvas>();
        MessageQueuer& log = *Content::Template("Prefabs/Game/messageQueuer")->Copy(screen)->Get<MessageQueuer>();
        stage.Add<Tracker>().messageQueuer = log;
        lines = log.messageHolder;
        stage.Frames();
    }
    // The upper and the lower edge of the line, counted from the last one.
    Vec2 EdgesOf(int fromLast) const {
        // Corner 1 is read as an upper one and corner 0 as a lower one. A fromLast of 0 means the
        // newest line, and it has to stay below ChildCount.
        const auto corners = Element::Of(*lines->Child(lines->ChildCount() - 1 - fromLast))->WorldCorners();
        return {corners[1].y, corners[0].y};
    }
};

TEST_F(MessageLog, MessagesStandBelowEachOther) {
    const float top = lines->Position().y;
    for (int battle = 0; battle < 2; ++battle) {
        GF::AddMessage("Zezu fled.");
        GF::AddMessage("A message that tells so much of Zezu, the Red Wolf and the Goblin that one line of the log can't hold all of it.");
        GF::AddMessage("Zezu fled.");
        // One inactive line and three messages. The second round finds 4 again only because the
        // active lines were destroyed at the end of the first.
        EXPECT_EQ(lines->ChildCount(), 4) << "the first line is never shown and always there";
        const Vec2 first = EdgesOf(2), second = EdgesOf(1), third = EdgesOf(0);
        EXPECT_FLOAT_EQ(first.x, top);
        EXPECT_FLOAT_EQ(second.x, first.y);
        EXPECT_FLOAT_EQ(third.x, second.y);
        EXPECT_NEAR(second.x - second.y, 2 * (first.x - first.y), 0.01f) << "it takes two lines";

        // The next battle begins with an empty log.
        for (const Handle<Object>& line : lines->Children()) if (line->IsActive()) line->DestroyNow();
    }
}

} // namespace
