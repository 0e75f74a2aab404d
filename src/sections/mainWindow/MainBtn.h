// The small buttons around the map and in the two panels of offers. A row in MainBtn.cpp says where each stands and
// which screen it opens, and one in content/features/mainButtons.cpp how it looks. That is all for most of them. What
// else a feature wants of its button it says in its Seams.cpp:
//
//     MainBtn::add({.key = "mail", .redPoint = &hasUnreadMail});
//     MainBtn::add({.key = "help", .param = [] { return HelpView::createParam("worldMap"); }});
//     MainBtn::add({.key = "zhucheng", .action = &goToMainCity, .shown = &hasMainCity});
#pragma once

#include "basic/component/button/ButtonBase.h"

namespace game {

struct MainBtnRow
{
    std::string_view key;
    rt::Value (*param)() = nullptr;               // with which its screen is opened; none: an empty record
    void (*action)(ButtonBase& button) = nullptr; // in place of opening it
    bool (*shown)() = nullptr;                    // none: always, in the area that its look names
    bool (*legal)() = nullptr;                    // else it is dimmed; none: always, or while its mission runs
    bool (*redPoint)() = nullptr;
    int (*countdown)() = nullptr;      // in seconds; it shows while they are above 0
    const char* canOpenMode = nullptr; // a module of GModuleOpen that has to be open
};

struct MainBtnCfg // what a group needs to make a button
{
    enum Type
    {
        NONE, // the key is passed over
        QmModBtn,
        QmAtvBtn
    };
    Type btnType = NONE;
    rt::Key botImgKey = {}, tfImgKey = {};
    rt::Key cdImgKey = {}; // its picture during a countdown; none: it has no countdown
    rt::Key canOpenMode = {};
};

class MainBtn
{
public:
    static constexpr auto NAME = "MainBtn";

    struct Look
    {
        enum Place // in the order of the rows
        {
            LOWER_RIGHT,
            UPPER_RIGHT,
            UNDER_UPPER_RIGHT, // each in a line of its own
            LOWER_LEFT,
            OFFERS, // two panels, which open at a button
            WELFARE,
            ONLY_IN_REVIEW
        };
        enum Area
        {
            ANYWHERE,
            CAMPAIGN,
            PVP
        };
        Place place;
        std::string_view key;
        std::string_view screen = {}; // none: it is not shown before a feature gives it an action
        Area area = ANYWHERE;         // that the map has to show
        bool isByMission = false;     // it runs the started mission of the activity city that leads to the screen
    };
    static std::span<const Look> looks();
    static std::vector<rt::Key> keysAt(Look::Place place);

    static void add(const MainBtnRow& row); // in place of the key's last one; throws for a key without a look

    static MainBtnCfg getBtnCfg(const rt::Key& key);
    static bool isMainBtnShowing(const rt::Key& key, int ownedPveCities = 0); // no key is hidden by that number
    static bool isBtnStateLegal(const rt::Key& key);
    static bool isModOpenCustCheck(const rt::Key& /*module*/, bool /*showMessage*/) { return true; }

    static rt::Key missionOf(const rt::Key& key); // of a key that goes by mission; none while it does not run
};

struct MainBtnRp
{
    static rt::Handler<bool()> getRptCallBack(const rt::Key& key); // or none
};

struct MainBtnCall
{
    static rt::Handler<int()> getBtnCdFun(const rt::Key& key); // or none
    static void callMainBtnAction(ButtonBase& button);         // its label is the key
};

} // namespace game
