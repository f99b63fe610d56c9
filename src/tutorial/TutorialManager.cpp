#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"

DESCRIBE(TutorialManager);

void TutorialManager::DeActivate() {
    remembered_.clear();
    for (const Handle<Graphic>& part : std::initializer_list<Handle<Graphic>>{displayText, speakerImage, uiPointer, uiCircle}) {
        remembered_.push_back(part && part->IsEnabled());
        if (part) part->SetEnabled(false);
    }
}

void TutorialManager::ReActivate() {
    const Handle<Graphic> parts[] = {displayText, speakerImage, uiPointer, uiCircle};
    for (std::size_t i = 0; i < remembered_.size(); ++i) if (parts[i]) parts[i]->SetEnabled(remembered_[i]);
}
