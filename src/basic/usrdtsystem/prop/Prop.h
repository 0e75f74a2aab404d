// The view of one item: of a record in the bag or in a general's cell, or of a bare id, as shops show them.
//
// Whoever subscribes to the view of a record in the bag hears of its changes, but not of its removal.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/prop/PropExtBase.h"

namespace game {

class General;

class Prop final : public PooledView<Prop>
{
public:
    static constexpr auto NAME = "Prop";
    using enum ConPropBase::MainType;
    using enum ConPropBase::NormalType;
    using enum ConPropBase::EquipType;

    // The record's id counts before the one given. The key is that in the bag, or the cell's.
    void resetProp(const rt::Key& id, const rt::Value& propObj = {}, const rt::Key& propKey = {});

    const rt::Key& id() const { return id_; }
    const rt::Key& propKey() const { return propKey_; }
    const rt::Value& propObj() const { return propObj_; } // null for a bare id
    const rt::Value& propCfg() const { return propCfg_; } // null for an id that the table lacks

    // --- Its kind
    int mainType() const { return rt::toInt(propCfg_["mainType"]); }
    int extType() const { return rt::toInt(propCfg_["extType"]); }
    int equType() const { return rt::toInt(propCfg_["equType"]); }
    int quality() const { return rt::toInt(propCfg_["quality"]); }
    int pow() const { return rt::toInt(propCfg_["pow"]); }
    bool isEquip() const { return mainType() == MAIN_TYPE_EQUIP; }
    bool isEquipDrawing() const { return mainType() == MAIN_TYPE_EQUIP_DRAWING; }
    bool isEquipMat() const { return mainType() == MAIN_TYPE_EQUIP_MAT; }
    bool canuse() const { return propCfg_["canuse"].truthy(); }
    bool askUsingMsg() const { return rt::toInt(propCfg_["canuse"]) == 2; } // the player is asked first
    bool invisible() const { return rt::toInt(propCfg_["invisible"]) == 1; }
    int getEquipRoleTypeLmt() const; // the only role type that may wear it, or 2 for both

    // --- Words and pictures
    std::string name() const { return textOrEmpty(propCfg_["name"]); }
    std::string intro() const { return textOrEmpty(propCfg_["intro"]); }
    std::string getRcdLiangCi() const { return textOrEmpty(propCfg_["liangci"]); } // the word that it is counted by
    std::string equTypeName() const;                                               // "" unless it is equipment
    std::string iconId() const { return textOrEmpty(propCfg_["iconId"]); }
    std::string iconUrl() const;
    std::string moduleId() const { return textOrEmpty(propCfg_["moduleId"]); }

    // --- This very one
    int num() const { return rt::toInt(propObj_["num"]); }
    int lv() const { return equLv_.lv(); }
    bool isEarly() const;
    bool isLate() const;
    std::int64_t endTimeStamp() const { return rt::toInt64(propObj_["data"]["endTimeStamp"]); }

    rt::Ref<General> general() const; // who wears it, or none
    void setGeneral(General* general);

    const EquStatus* equStatus() const { return isEquip() ? &equStatus_ : nullptr; }
    const EquLv& equLv() const { return equLv_; }
    const EquFm& equFm() const { return equFm_; }
    const EquGY& equGY() const { return equGY_; }
    const PropUse& propUse() const { return propUse_; }

protected:
    void disposeFun() override;

private:
    void onBag(const DataChange& change);

    rt::Key id_, propKey_;
    rt::Value propObj_ = nullptr, propCfg_ = nullptr;
    rt::Weak<General> general_;
    bool isWatching_ = false;

    EquStatus equStatus_{*this};
    EquLv equLv_{*this};
    EquFm equFm_{*this};
    EquGY equGY_{*this};
    PropUse propUse_{*this};
};

} // namespace game
