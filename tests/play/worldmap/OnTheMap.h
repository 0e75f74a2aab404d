// A new player over his land, in the running client. Pictures go into build/pictures/worldmap/.
#pragma once

#include "basic/language/Languages.h"
#include "basic/play/Pace.h"
#include "basic/usrdtsystem/UCityList.h"
#include "core/Sections.h"
#include "runtime/app/Facts.h"
#include "sections/worldmap/MapWar.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/state/EffectState.h"
#include "tests/play/LiveGame.h"

struct OnTheMap : testing::Test, LiveGame
{
    void enter(int conquered = 0, bool onPhone = false)
    {
        if (onPhone) rt::Facts::instance().becomeLike("android");
        begin(onPhone ? 720 : 1280, onPhone ? 1280 : 720);
        act("enter");
        if (conquered) conquer(conquered);
    }

    void conquer(int count)
    {
        act(rt::textOf(R"(control {"conquer": {"uid": "@", "num": )", count, "}}"));
        ASSERT_TRUE(until([=] { return game::UCityList::instance().getUsrCityNum() > count; }));
        driver.step(2);
    }

    void expectText(const rt::Key& key) { act("until text " + game::Languages::getLanguage(key)); }

    static game::SLGDraw& draw() { return game::SLGDraw::getInstance(); }
    static game::SlgCamera& camera() { return game::SlgCamera::getInstance(); }
    static game::CitySpr& city(const rt::Key& key) { return *draw().getCitySpr(key); }

    void save(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/worldmap");
        driver.savePicture("build/pictures/worldmap/" + name + ".png");
    }
};
