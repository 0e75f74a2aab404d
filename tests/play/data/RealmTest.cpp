// The players with whom a realm begins, made from the game's own content.
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "localserver/World.h"
#include "tests/play/Play.h"

using namespace game::rules;
using rt::Value;

TEST(Residents, WearWhatTheyMayAndGrowWithTheirProgress)
{
    const Folders folders;
    rt::File::setRoots(Play::content(), folders.path / "realm");
    server::World world(server::allFeatures(), false);
    const Tables& tables = world.content.tables();
    std::vector<int> powers;
    for (const server::Player& player : world.realms.front()->players()) {
        SCOPED_TRACE(player.name());
        const Value army = player.generals();
        EXPECT_TRUE(army.size() >= 5 && army.size() <= 20);
        EXPECT_EQ(player.name().find('<'), std::string::npos); // that one is for tests only
        std::set<std::string> ids;
        powers.push_back(0);
        for (const Value general : army.items()) {
            EXPECT_TRUE(ids.insert(general["id"].text()).second) << "twice " << general["id"].text();
            EXPECT_FALSE(general["id"].text().starts_with("g19")) << "a boss serves him";
            EXPECT_EQ(player.cities()[general["cityId"]]["masterId"], player.uid());
            for (const rt::Key& cell : equipmentCells)
                EXPECT_TRUE(!general.has(cell) ||
                            fitsCell(tables, configOf(tables, general), cell, keyOf(general[cell]["id"])));
            powers.back() += fightPower(tables, general, army, world.clock.seconds());
        }
    }
    ASSERT_EQ(powers.size(), 30U);
    for (std::size_t i = 0; i + 3 < powers.size(); ++i)
        EXPECT_GT(powers[i], powers[i + 3]) << i;
}
