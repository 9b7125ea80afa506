#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string_view>
#include <vector>

namespace game {

/// Fills LocationList, CraftResources, SeedPacksList and ShopListItems from the configuration in the asset registry.
/// Once, at the start, before any save is loaded.
void initCatalogs();
/// The same with documents from elsewhere, asked for by name.
void initCatalogs(const std::function<Value(std::string_view name)>& document);

/// The entries of an object that is keyed by ids, in their numeric order; those of a list, keyed by their places.
std::vector<Value::Entry> entriesById(const Value& table);
std::vector<Value> valuesById(const Value& table);

} // namespace game
