// The music of a whole evening: on the map, in a city, in fights and levels, and back again.
#include "sections/fightshowA/ui/FightUI.h"
#include "tests/play/fights/Battle.h"
#include "utils/sound/SoundManager.h"

using namespace game;

namespace {

struct Evening : Battle
{
    // Waits until the former music has faded. Gives the place in the present one.
    int hear(std::string_view music)
    {
        act("frames 70");
        const auto& manager = SoundManager::instance();
        EXPECT_NE(rt::toText(manager.bgmResource()).find(music), std::string::npos)
            << rt::toText(manager.bgmResource());
        const auto isAlone = [] { return SoundBase::instance().sNum() == 1; }; // in a fight between two blows
        EXPECT_TRUE(until(isAlone, 100)) << "something else is heard beside " << music;
        const auto play = SoundBase::instance().getPlayItem(manager.bgmKey());
        return play && play->channel() ? play->channel()->position() : -1;
    }
    void fightToTheEnd()
    {
        fight();
        hear("fight_");
        if (!FightUI::isAutoChosen()) act("tap FightUI_auto");
        act("until screen FightResult 9000\ntap FightResult_reward_get_SureBtn\nframes 2");
    }
};

} // namespace

TEST(Music, FollowsWhatIsOpenAndGoesOnWhereItWas)
{
    const auto evening = rt::make<Evening>();
    int map = evening->hear("map_music");
    evening->act("city cC4_5\ntap 详情");
    const int city = evening->hear("sec_City");
    evening->fightToTheEnd();
    EXPECT_GT(evening->hear("sec_City"), city);

    const auto backOnTheMap = [&] {
        const int before = std::exchange(map, evening->hear("map_music"));
        EXPECT_GT(map, before);
    };
    evening->act("home");
    backOnTheMap();
    evening->fightToTheEnd();
    backOnTheMap();
    evening->act("level village");
    evening->hear("level_village");
    evening->act("back\ntap 放弃\nuntil text 收兵回营\nframes 14\ntap 收兵回营\nuntil screen worldMap");
    backOnTheMap();
}
