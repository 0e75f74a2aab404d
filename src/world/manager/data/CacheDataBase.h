// What the cache of models holds, and one use of it.
#pragma once

#include "world/manager/data/ModelCopy.h"

namespace game::world {

class CacheDataBase;

// Gives back exactly what it took: when it is told to, or else at its end with a keep time of 0.
class CacheUse
{
public:
    CacheUse() = default;
    CacheUse(CacheUse&& other) noexcept;
    CacheUse& operator=(CacheUse&& other) noexcept;
    ~CacheUse();

    void giveBack(double keepSeconds); // harmless a second time

    template <class Record = CacheDataBase>
    rt::Ref<Record> record() const
    {
        return rt::refCast<Record>(record_);
    }
    explicit operator bool() const { return bool(record_); }

private:
    friend class ResourceManager;
    CacheUse(std::string key, const rt::Ref<CacheDataBase>& record);

    std::string key_;
    rt::Ref<CacheDataBase> record_;
};

class CacheDataBase : public rt::Object
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    virtual void Release() {}                                                // frees what it owns
    virtual rt::Ref<ModelCopy> Clone(bool /*simple*/ = false) { return {}; } // for one user
    virtual void CreateTextureGPU() {}                                       // when somebody takes it from the cache
    virtual void ReleaseTextureGPU() {}                                      // when it stays there without a user

    rt::Value totalData;                // the descriptor of a role
    std::vector<CacheUse> dependencies; // what that lists in "dependList", as far as it could be loaded
};

} // namespace game::world
