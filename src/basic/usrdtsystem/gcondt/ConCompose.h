// The forge: what is made of what, what things give when they are taken apart, and what is on offer today.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Forge.h"

namespace game {

class ConCompose final : public ConTable<ConCompose>
{
    static constexpr ConPart recipes{"compose"}, drawings{"equDrawingCmp"}, settings{"basicPub", "atvList", "Hecheng"};

public:
    static constexpr ConAbout about{"ConCompose"};

    // Costs are lists of GRwdCost, null when there are none.

    // --- Equipment from a drawing
    rt::Value getComposeCfg(const rt::Key& drawingId) const { return recipes(drawingId); }

    // --- Drawings, which stand in groups {drawings: [id for each quality]}
    struct Product
    {
        std::string outPutRwdId, tuzhiId;
        rt::Value costArr = nullptr;
    };
    rt::Value getEquDrawingCmp(const rt::Key& drawingId) const { return drawings(drawingId); }
    rt::Value getDrawingList() const { return settings("equDrawingCmp"); }
    rt::Value getDrawingInput(const rt::Value& group) const; // what the first of a group takes
    bool isQualityValid(const rt::Value& group, int quality) const;
    std::optional<Product> getDrawingObj(const rt::Value& group, int quality = 1) const;

    // --- Better materials. The first thing that goes in is what becomes better.
    struct Upgrade
    {
        std::string outId;
        rt::Value costArr = nullptr, materialArr, outArr;
    };
    rt::Value getMaterialQltUpCfg(const rt::Key& upgradedId) const { return ConPart{"materialQltUp"}(upgradedId); }
    std::optional<Upgrade> getMaterialQltUpList(const rt::Key& materialId) const;

    // --- Taking apart: by the item's quality and kinds; and what several pieces together give beyond that
    rt::Value getDecomposeMaterialCfg(const rt::Value& propCfg) const;
    rt::Value getDcmpOptAddCfg(int pieces) const; // a list
    int getMaxFenjie() const { return rules::forge::mostTakenApart(clientTables()); }
    int getMinFJquality() const { return above0("minFJquality", 0); }
    int getMaxFJquality() const { return above0("maxFJquality", 5); }

    // --- Choices on the screens
    rt::Value getTodayComposeList() const;                             // kinds of equipment, by the day of the week
    std::optional<int> daysUntilOffered(const rt::Value& group) const; // the kind that its drawings are for; 0: today
    rt::Value getQulityArr() const;                                    // [{name, quality}] of equipment
    rt::Value getTuzhiQulityArr() const;                               // and of drawings

private:
    int above0(const rt::Key& setting, int otherwise) const
    {
        const int number = settings.integer(setting);
        return number > 0 ? number : otherwise;
    }
};

} // namespace game
