// Asks the player for a city on the map. Whoever opens it says whether a touched city will do, and closes it:
//
//     Sections::show(ChoseCity::NAME, NAME, ChoseCity::createParam({.type = ChoseCity::ATTACK, .callBack = ...,
//                                                                   .stateCall = ...}));
//     ChoseCity::instance().setChoseCityId(isFit ? cityKey : rt::Key());        in the stateCall, for CHOSEOK
#pragma once

#include "basic/component/bar/KivTopTextBar.h"
#include "basic/component/box/BtnListBox.h"
#include "basic/usrdtsystem/general/General.h"
#include "core/Section.h"

namespace game {

class CitySpr;

class ChoseCity final : public Section
{
public:
    static constexpr auto NAME = "ChoseCity";
    static ChoseCity& instance() { return rt::singleton<ChoseCity>(); }

    enum Mode
    {
        MOVE,        // where generals go; only this choice has to be confirmed
        ATTACK,      // the target
        BEATTACK,    // the own city to set out from
        AMAPBEATTACK // the same, while the opener takes the touches
    };
    enum State
    {
        SHOWOK,
        HIDEOK,
        CHOSEOK
    };
    using GenList = std::vector<rt::Ref<General>>;

    struct Request
    {
        Mode type = MOVE;
        rt::Handler<void(bool isAccepted, const rt::Key& cityKey, Mode mode, const GenList& genList)> callBack = {};
        GenList genList = {};
        rt::Key sourceCity = {};
        rt::Handler<void(State state, const rt::Key& cityKey, bool showsMessage, Mode mode)> stateCall = {};
        rt::Key lastChose = {};
    };
    static rt::Value createParam(Request request);
    static void close();

    void changeCity(const CitySpr& sprite); // the map tells of a touch
    void setChoseCityId(const rt::Key& cityKey);
    void setForceChoseId(const rt::Key& cityKey) { chosen_ = cityKey; }
    void setBottomText(const std::string& text) const;

    bool reset(const rt::Value& actPar) override;
    void stop(bool dispose) override;
    bool tryDoEscapeEvtFun() override;
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

    rt::Value getGuidePar(const rt::Key& key, const rt::Key& module, int x, int y) override;
    std::optional<rt::Rect> getGuideRect(const rt::Value& step) override;
    bool isGuideTouch(int x, int y, const rt::Value& step) override;
    void resetGuideObj(const rt::Value& step) override;

private:
    friend ChoseCity& rt::singleton<ChoseCity>();
    ChoseCity() : Section(NAME) {}

    struct Param final : rt::Object, Request
    {
        explicit Param(Request request) : Request(std::move(request)) {}
        const rt::ClassInfo& info() const override { return classInfo(); }
    };

    std::string title() const;
    void onButton(const std::string& tag);
    void answer(bool isAccepted) const;
    void tell(State state, const rt::Key& cityKey, bool showsMessage = true) const;

    rt::Ref<Param> param_;
    rt::Key chosen_;
    rt::Borrowed<KivTopTextBar> topBar_;
    rt::Borrowed<DownConfirmBox> confirmBar_;
};

} // namespace game
