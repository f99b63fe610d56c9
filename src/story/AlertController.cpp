#include "story/AlertController.h"
#include "platform/NotBuilt.h"
#include "platform/Sprite.h"

DESCRIBE(AlertController);

void AlertController::OpenAlert(const std::string&, float, bool, const std::string&, bool, bool, bool, const Ref<Sprite>&, bool) { notBuilt("AlertController::OpenAlert"); }
void AlertController::ClickCycle() { object.SetActive(false); }
