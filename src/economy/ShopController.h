#pragma once
#include "economy/ShopStock.h"

// The shop of a keeper. Each family of its operations has a header of its own.
class ShopController : public ShopStock {
    DESCRIBED(ShopController, ShopStock)
};
