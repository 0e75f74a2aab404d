/*
 * Finds the function that an index entry names under "preFun" in a fixed table and runs it on that
 * configuration. Entries that name none, or an unknown one, are passed over.
 */
#include "utils/configure/ConPreFun.h"

#include "runtime/value/Convert.h"
#include "utils/configure/Configures.h"

namespace game {

namespace {

const rt::Key NAME{"ConPreFun"};

struct PreFunction
{
    std::string_view name;
    void (*run)(const rt::Value& configuration);
};
constexpr PreFunction functions[] = {{"warChessSkillPre", &ConPreFun::reWarChessSkillArea}};

// Builds new rows and leaves the source alone. Cells from 1 to 4 go round in a circle: with three
// quarters, 2 becomes (2 + 3 - 1) % 4 + 1 = 1.
rt::Value turned(const rt::Value& area, int quarters)
{
    const auto rows = rt::array();
    for (const rt::Value row : area.items()) {
        const auto cells = rt::array();
        for (const rt::Value cell : row.items())
            cells.push(quarters ? (rt::toInt(cell) + quarters - 1) % 4 + 1 : rt::toInt(cell));
        rows.push(cells);
    }
    return rows;
}

} // namespace

void ConPreFun::doCfgListPre()
{
    for (const auto& [name, description] : Configures::getConfigure("allcfginfo", NAME).entries()) {
        const auto function = std::ranges::find(functions, description["preFun"].text(), &PreFunction::name);
        if (function == std::end(functions)) continue;
        function->run(Configures::getConfigure(name, NAME));
        Configures::dltConfigure(name, NAME);
    }
}

void ConPreFun::reWarChessSkillArea(const rt::Value& pCfg)
{
    for (const auto& [key, skill] : pCfg["areaObj"].entries()) {
        if (!rt::looseEquals(skill["reDirection"], 1)) continue;
        // Writes "area1" to "area4" from the untouched "area", so a second run gives the same
        // result.
        for (int quarters = 0; quarters < 4; ++quarters)
            skill.set(rt::textOf("area", quarters + 1), turned(skill["area"], quarters));
    }
}

} // namespace game
