// The sides of an item. Each belongs to one view and reads that view's present record.
#pragma once

#include "basic/usrdtsystem/rules/Bag.h"
#include "basic/usrdtsystem/rules/Equipment.h"

namespace game {

class Prop;

class PropExtBase
{
public:
    explicit PropExtBase(const Prop& prop) : prop_(prop) {}
    PropExtBase(const PropExtBase&) = delete;

    const Prop& curProp() const { return prop_; }

protected:
    rt::Value data() const; // what this very item carries

private:
    const Prop& prop_;
};

struct EquLv : PropExtBase
{
    using PropExtBase::PropExtBase;

    int lv() const { return rt::toInt(data()["lv"]); }
    int extTopLvLmt() const { return rt::toInt(data()["extTopLvLmt"]); } // levels beyond those of its kind
    int topLv() const;
    bool isTopLv() const { return lv() == topLv(); }
};

struct EquFm : PropExtBase // its enchantment
{
    using PropExtBase::PropExtBase;

    int element() const { return rt::toInt(data()["fm"]["element"]); } // 0: none
    std::string getElementName() const;
};

struct EquGY : PropExtBase
{
    using PropExtBase::PropExtBase;

    bool isEquipGY() const { return data()["gy"] == 1; }
};

// What a piece of equipment is worth. rules/Equipment.h tells how, and names the fields of the piece.
struct EquStatus : PropExtBase
{
    using PropExtBase::PropExtBase;

    // To the general of that id, who may be none: what is added to an attribute, and the fraction by which it grows.
    double getBaseEx(const rt::Key& stKey, const rt::Key& genId = {}) const;
    double getScaleEx(const rt::Key& stKey, const rt::Key& genId = {}) const;

    bool isSldWorked() const;  // it has been worn for long enough
    bool isExtStExist() const; // the forge has treated it
    rules::Attributes getExtSt(rules::Treatment treatment) const;

    // The lines that tell of it: the same ones at every level. For its wearer, unless another general is named.
    struct Line
    {
        std::string name;
        double num;
        bool isPercent;
        std::string text() const; // "攻击+30", "命中+2.5%"
    };
    static std::vector<Line> getStatusVec(const Prop& prop, int level, const rt::Key& genId = {});
    static std::string getStatusTxt(const Prop& prop, const rt::Key& genId = {});
};

struct PropUse : PropExtBase
{
    using PropExtBase::PropExtBase;

    using enum rules::UseState;
    rules::UseState getUsrCanUseProp(int num = 1) const;
};

} // namespace game
