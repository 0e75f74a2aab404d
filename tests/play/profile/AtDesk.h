// A player in the running game, for the tests of his profile and settings.
#pragma once

#include "basic/usrdtsystem/MainBlock.h"
#include "runtime/media/Picture.h"
#include "tests/play/post/AtHome.h"

#include "utils/user/UserData.h"

struct AtDesk : AtHome
{
    void write(std::string_view field, std::string_view text) // in place of what stands there
    {
        act(rt::textOf("tap ", field, "\nframes 3"));
        driver.key('A', {.control = true});
        driver.key(8);
        driver.type(text);
        driver.step(3);
    }
    static rt::Value own(const rt::Key& key) { return game::mainBlock()[key]; }

    // Green in its middle square, and blue beside that.
    static rt::Bytes wideFlag()
    {
        const auto flag = rt::make<rt::Bitmap>(300, 200, 0xFF0000FF);
        flag->draw(*rt::make<rt::Bitmap>(200, 200, 0xFF00FF00), 1, 1, 50, 0, false);
        return rt::encodePng(*flag);
    }
    void chooseHead(int source) // 0 the list, 1 the library, 2 the camera
    {
        act(rt::textOf("profile\nrest\ntap CirIconBase::touchBk\ntap OptionButton::MsgBoxV1", source,
                       "_option\ntap 确定\nframes 1"));
    }
    void quit()
    {
        driver.close();
        driver.step(2);
    }
};
