// Loads the icons of the player's own generals ahead, so that no list of them opens with blank faces.
#pragma once

#include "basic/usrdtsystem/base/DataBase.h"

namespace game {

class DynamicSubTexture;

class GenResPrepare final : public DataBase
{
public:
    static constexpr auto NAME = "GenResPrepare";
    static GenResPrepare& instance() { return rt::singleton<GenResPrepare>(); }

    void setGensRefreshed() { refreshSoon(rt::handler(this, &GenResPrepare::prepare)); }

protected:
    void initFun() override;
    void disposeFun() override;

private:
    friend GenResPrepare& rt::singleton<GenResPrepare>();
    GenResPrepare();
    ~GenResPrepare() override;

    void prepare();

    std::map<std::string, rt::Ref<DynamicSubTexture>> icons_; // by path
};

} // namespace game
