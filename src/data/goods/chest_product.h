// Chests for money. They are opened as soon as the store has confirmed: content/tables/chest_products.json.
#pragma once
#include "core/ids/chests.h"
#include "data/static_table.h"

struct ChestProductData {
  std::string product;
  ChestDetailType chest = ChestDetailType::DELUXE_SUPER;
  int times = 1;
  float priceUSD = 0;
  FIELDS(product, chest, times, priceUSD)
};

struct StaticChestProductData : StaticTable<ChestProductData, &ChestProductData::product> {
  StaticChestProductData() : StaticTable("tables/chest_products") {}
};
