/*
 * Keeps a single map from integer keys to entities: the first entity added under a key stays until
 * Clear, and looking up an absent key gives a default entity.
 */
#include "battle/units/EntityPool.h"
#include "framework/debug/Log.h"

#include <unordered_map>

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

std::unordered_map<int, Engine::Entity> s_Pool;

} // namespace

void EntityPool::Add(int key, Engine::Entity entity) {
    if (!s_Pool.emplace(key, entity).second) Log::Error("Object {0} is an entity already; it stays that one", key);
}

Engine::Entity EntityPool::GetEntity(int key) {
    const auto found = s_Pool.find(key);
    return found == s_Pool.end() ? Engine::Entity{} : found->second;
}

void EntityPool::Clear() { s_Pool.clear(); }

} // namespace Dusktide
