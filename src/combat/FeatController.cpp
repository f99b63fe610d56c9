#include "combat/FeatController.h"

DESCRIBE(FeatController);

List<std::string> FeatController::CreateTypeList() const {
    const List<std::string> names(newList);
    for (const auto& [name, value] : ChoicesOf<BodyType>().names) names.Add(std::string(name));
    for (const auto& [name, value] : ChoicesOf<CreatureType>().names) names.Add(std::string(name));
    return names;
}
