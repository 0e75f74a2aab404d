// The items: their names, kinds, looks, heaps and prices.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConPropBase final : public ConTable<ConPropBase>
{
    static constexpr ConPart items{"propCon"}, settings{"basicPub", "prop"};

public:
    static constexpr ConAbout about{"ConPropBase"};

    enum MainType
    {
        MAIN_TYPE_NORMAL,
        MAIN_TYPE_EQUIP,
        MAIN_TYPE_SGTX_GOOD, // of the trade activity
        MAIN_TYPE_EQUIP_DRAWING,
        MAIN_TYPE_EQUIP_MAT
    };
    enum NormalType // the sub type of ordinary items
    {
        EXT_NORMAL_DUIHUAN, // to exchange
        EXT_NORMAL_ZIYUAN,  // resources
        EXT_NORMAL_GONGNENG // to use
    };
    enum EquipType // the sub type of equipment
    {
        EXT_EQUIP_MAINWPN,
        EXT_EQUIP_EXTWPN,
        EXT_EQUIP_COLTH,
        EXT_EQUIP_HORSE,
        EXT_EQUIP_PRECIOUS
    };
    // Items that serve as money, and the cards of privileges for a month, a season and a year.
    static constexpr auto SOUL_MONEY_PROP_ID = "prop1000", GANG_MONEY_PROP_ID = "prop1001",
                          LIUBO_MONEY_PROP_ID = "prop1320", LIUBO_TICKET_PROP_ID = "prop1319",
                          HUOYUE_MONEY_PROP_ID = "prop1317", YUEKA_PROP_ID = "prop1034", JIKA_PROP_ID = "prop1035",
                          NIANKA_PROP_ID = "prop1036";

    rt::Value getTotalPropCfg() const { return items(); }
    bool hasItems() const; // without any every item looks illegal, and none may be deleted for that
    rt::Value getPropConfig(const rt::Key& propId) const { return items(propId); }
    bool isPropIdLegal(const rt::Key& propId) const { return items(propId).isRecord(); }
    rt::Value getPropCfgKeyVal(const rt::Key& propId, const rt::Key& field, const rt::Value& otherwise = nullptr) const
    {
        const rt::Value item = items(propId);
        return item.isNull() ? item : item[field].orElse(otherwise); // null for an item that does not exist
    }

    // --- What it is
    std::string getPropName(const rt::Key& propId) const { return items.text(propId, "name"); }
    std::string getPropLiangCi(const rt::Key& propId) const { return items.text(propId, "liangci"); } // counting word
    std::string getPropIconId(const rt::Key& propId) const { return items.text(propId, "iconId"); }
    std::string getPropIconUrl(const rt::Key& propId) const;
    int getPropMainType(const rt::Key& propId) const { return items.integer(propId, "mainType"); }
    int getPropExtType(const rt::Key& propId) const { return items.integer(propId, "extType"); }
    int getPropEquType(const rt::Key& propId) const { return items.integer(propId, "equType"); }
    int getPropQuality(const rt::Key& propId) const { return items.integer(propId, "quality"); }
    bool isEquProp(const rt::Key& propId) const { return getPropMainType(propId) == MAIN_TYPE_EQUIP; }

    // --- What can be done with it
    int getPropInVisible(const rt::Key& propId) const { return items.integer(propId, "invisible"); }
    int getPropCanUse(const rt::Key& propId) const { return items.integer(propId, "canuse"); }
    int getPropStackType(const rt::Key& propId) const { return items.integer(propId, "stackType"); }
    int getPropStackingTime(const rt::Key& propId) const { return items.integer(propId, "stackingTime"); }
    int getPropSellPrize(const rt::Key& propId) const { return items.integer(propId, "prize"); }
    bool isPropForSell(const rt::Key& propId) const { return isEquProp(propId); }
    rt::Value getPropBaseRwd(const rt::Key& propId) const; // what selling one brings

    // --- Names of kinds, and the weapon that stands for each of its kind
    rt::Value getPropBasicCfg() const { return settings(); }
    rt::Value getPropBasicKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings(key).orElse(otherwise);
    }
    rt::Value getMainTypeNameArr() const { return settings("mainTypeArr"); }
    rt::Value getExtTypeArrNameArrList() const { return settings("extTypeArr"); }
    rt::Value getEquTypeNameArrList() const { return settings("equTypeArr"); }
    rt::Value getMainWpnDefEquArr() const { return settings("mainWpnDefEquArr"); }
    std::string getEquTypeName(int extType, int equType) const { return settings.text("equTypeArr", extType, equType); }
    std::string getEquTypeDefaultEquipId(int equType) const { return settings.text("mainWpnDefEquArr", equType); }
};

} // namespace game
