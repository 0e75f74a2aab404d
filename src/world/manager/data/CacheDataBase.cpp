/*
 * Carries one counted use of a cache entry from holder to holder and returns it through
 * ResourceManager::Put; record_ tells whether there is one to return.
 */
#include "world/manager/data/CacheDataBase.h"

#include "world/manager/ResourceManager.h"

namespace game::world {

CacheUse::CacheUse(std::string key, const rt::Ref<CacheDataBase>& record) : key_(std::move(key)), record_(record) {}

CacheUse::CacheUse(CacheUse&& other) noexcept = default;

CacheUse& CacheUse::operator=(CacheUse&& other) noexcept
{
    // The use held here before ends up in taken, whose destructor gives it back with a keep time
    // of 0.
    CacheUse taken(std::move(other));
    std::swap(key_, taken.key_);
    std::swap(record_, taken.record_);
    return *this;
}

CacheUse::~CacheUse() { giveBack(0); }

void CacheUse::giveBack(double keepSeconds)
{
    if (std::exchange(record_, nullptr)) ResourceManager::instance().Put(std::move(key_), keepSeconds);
}

const rt::ClassInfo& CacheDataBase::classInfo()
{
    static const auto info = rt::describe<CacheDataBase>("CacheDataBase");
    return info;
}

} // namespace game::world
