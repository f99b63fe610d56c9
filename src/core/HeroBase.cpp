/*
 * Gives each new hero a ShopBase of its own, and looks up the shown name by renamedName in the
 * table EntityNames_Main.
 */
#include "core/HeroBase.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "economy/ShopBase.h"
#include "rules/ItemBase.h"
#include "rules/StatChangeBase.h"
#include "story/CommentBase.h"
#include "text/LocalizationHelper.h"
#include "world/EntityState.h"

DESCRIBE(HeroBase);

HeroBase::HeroBase() : shopBase(New<ShopBase>()) {}

std::string HeroBase::ShownName() const { return LocalizationHelper::GetEntityNames(renamedName, "EntityNames_Main"); }
