#include "data/items/item_data.h"

#include "startup/localize_manager.h"

std::string ItemData::GetName() const { return Localize(displayName); }
std::string ItemData::GetDescription() const { return Format(Localize(description), value); }
std::string ItemData::Icon() const { return Format("item/{0}", int(type)); }

StaticItemData::StaticItemData() : StaticTable("tables/items/plain", IfMissing::LOG_NOTE) {}
