#include "input/ButtonLocationManager.h"
#include "platform/Graphic.h"

DESCRIBE(ButtonLocationManager);

void ButtonLocationManager::ShowFrames(bool areShown) {
    for (int i = 0; i < std::min(3, simplerUIDisbale.Count()); ++i) if (simplerUIDisbale[i]) simplerUIDisbale[i]->SetEnabled(areShown);
}
