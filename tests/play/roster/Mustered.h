// A player in the running game who has mustered generals. In texts that tests hand over, @ stands for his uid.
#pragma once

#include "basic/language/Languages.h"
#include "basic/usrdtsystem/UGenList.h"
#include "core/Sections.h"
#include "runtime/app/Facts.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "tests/play/LiveGame.h"
#include "utils/events/TouchObjects.h"

struct Mustered : testing::Test, LiveGame
{
    void enter(int generals = 40)
    {
        rt::Facts::instance().becomeLike("android"); // for the second finger
        start(720, 1280);
        act("enter");
        act(rt::textOf(R"(control {"muster": {"uid": "@", "num": )", generals, "}}"));
        act(rt::textOf("expect qmPve@.roles.uR@.r", generals + 3, ".grade 0\nframes 5\nhome"));
    }

    // His generals that pass a test, the strongest first.
    static game::Generals own(const std::function<bool(const game::General&)>& test = {})
    {
        auto term = game::GenSltTerm::getPveUsrKingdom();
        term.sortType = game::GenSltTerm::SORT_TYPE_POWER;
        auto all = game::UGenList::instance().getGenVecMatchTerm("test", term);
        if (test) std::erase_if(all, [&](const auto& general) { return !test(*general); });
        return all;
    }
    static game::Generals commoners() { return own(std::not_fn(&game::General::kingSign)); }
    static rt::Ref<game::General> king() { return own(&game::General::kingSign).at(0); }

    static std::string keysOf(const game::Generals& generals) // "r4 - r7"
    {
        std::string keys;
        for (const auto& general : generals)
            keys += rt::textOf(keys.empty() ? "" : " ", general ? general->genKey().text() : "-");
        return keys;
    }

    void tapCard(const rt::Ref<game::General>& general) { act(rt::textOf("tap KivMltUiItem::icon_", general->id())); }
    void expectText(const rt::Key& key, const rt::Value& filling = {})
    {
        act("until text " + game::Languages::getLanguage(key, filling));
    }
    static game::GeneralSltWindow& picker() { return game::GeneralSltWindow::instance(); }
};
