// Tells the player something, or asks him, before he can go on:
//
//     MsgBox::addMsg(say("login_wrongPassword"), NAME);
//     MsgBox::ask(NAME, {.text = say("login_quit"), .confirm = {rt::handler(&Application::exit)}});
//
// The requester is the screen that asks; without one nothing happens. Boxes that are asked for while one is open wait
// for it; one that is asked for while a screen starts or stops is dropped. Answers come when the box has closed.
// Scripts tap "MsgBox_0" and so on, from the left, or what a button says.
#pragma once

#include "basic/component/window/DownPubWin.h"
#include "sections/message/MsgBoxBase.h"

namespace game {

class MsgBox final : public MsgBoxBase
{
    using Text = const std::string&;
    using Id = const rt::Key&;
    using List = const rt::Value&;

public:
    static const rt::Key NAME;
    static MsgBox& instance() { return rt::singleton<MsgBox>(); }

    // The adviser asks, unless another speaker is given. Beside a reward or a cost nobody stands.
    static void ask(Id requester, Question question);

    // --- The same from plain arguments, for data and for what stands in them.
    // Buttons are records {bType: 0 sure, 1 cancel, 2 yes, 3 no, 4 another with a name and a colour type; handler, a
    // function of the option; act, for Utils::executeCall}; without them there is one to confirm. Options are records
    // {info}. Show type 1 is the half body, 0 the head. With forceShowHead the adviser speaks if nobody else does.
    // The handler's button is -1 for a tap beside the box and for the back key, with which the option is -1 as well.
    using Handler = rt::Handler<void(int button, int option)>;
    using OptionHandler = rt::Handler<void(int option)>;
    struct Speaker // a general, or his id
    {
        Speaker() = default;
        Speaker(const rt::Ref<General>& general) : general(general) {}
        Speaker(const rt::Key& genId) : general(General::ofId(genId)) {}
        rt::Ref<General> general;
    };

    static void addMsg(Text msg, Id requester, Text title = "", List btns = {}, List options = {},
                       int defaultOption = 0, const Handler& handler = {}, Text headUrl = "", bool forceShowHead = true,
                       Id addParentName = {});
    static void addGenMsg(Text msg, Id requester, Text title = "", List btns = {}, List options = {},
                          int defaultOption = 0, const Handler& handler = {}, const Speaker& inGenDt = {},
                          int showType = 1);
    // A tap beside the box and the back key call neither handler.
    static void addConfirmMsg(Text msg, Id requester, Text title = "", const OptionHandler& confirmHandler = {},
                              const OptionHandler& cancelHandler = {}, const rt::Ref<General>& general = {},
                              List options = {}, int defaultOption = 0, int showType = 1);

    // A reward or a cost is given by its id, or else as a list. The general is one of that player in that area.
    static void addGenRwdMsg(Text msg, Id requester, Text title = "", Id genId = {}, Id area = {}, Text masterId = "",
                             Text rwdTitle = "", Id rwdId = {}, List rwdList = {}, List btns = {},
                             const Handler& handler = {}, int showType = 1, bool forceShowHead = false);
    static void addRwdMsg(Text msg, Id requester, Text title = "", Text rwdTitle = "", Id rwdId = {}, List rwdList = {},
                          List btns = {}, const Handler& handler = {}, int showType = 1, bool forceShowHead = false)
    {
        addGenRwdMsg(msg, requester, title, {}, {}, "", rwdTitle, rwdId, rwdList, btns, handler, showType,
                     forceShowHead);
    }
    static void addGenOptCostMsg(Text msg, Id requester, Text title = "", Id genId = {}, Id area = {},
                                 Text masterId = "", List options = {}, int defaultOption = 0, Text costTitle = "",
                                 Id costId = {}, List costList = {}, List btns = {}, const Handler& handler = {},
                                 int showType = 1, bool forceShowHead = false);
    static void addGenCostMsg(Text msg, Id requester, Text title = "", Id genId = {}, Id area = {}, Text masterId = "",
                              Text costTitle = "", Id costId = {}, List costList = {}, List btns = {},
                              const Handler& handler = {}, int showType = 1, bool forceShowHead = false)
    {
        addGenOptCostMsg(msg, requester, title, genId, area, masterId, {}, 0, costTitle, costId, costList, btns,
                         handler, showType, forceShowHead);
    }
    static void addCostMsg(Text msg, Id requester, Text title = "", Text costTitle = "", Id costId = {},
                           List costList = {}, List btns = {}, const Handler& handler = {}, int showType = 1,
                           bool forceShowHead = false)
    {
        addGenCostMsg(msg, requester, title, {}, {}, "", costTitle, costId, costList, btns, handler, showType,
                      forceShowHead);
    }

    // --- From the parts of MsgPm, in the frame of MsgBoxV1.
    static void showMsg(Id modKeyName, Text msg, const MsgPm::Title& titlePm = {}, const MsgPm::Gen& genPm = {},
                        const MsgPm::Option& optionPm = {}, const MsgPm::Rwd& rwdPm = {},
                        const MsgPm::Cost& costPm = {}, const MsgPm::BtnList& btnListPm = {});
    static void showConfirmMsg(Id modKeyName, Text msg, const MsgPm::BtnCall& sureCallPm = {},
                               const MsgPm::BtnCall& cancelCallPm = {}, const MsgPm::Title& titlePm = {});

    bool tryDoEscapeEvtFun() override;

protected:
    rt::Ref<MsgParam> paramOf(const rt::Value& actPar) const override;
    void refreshUi() override;
    void unsetUi() override;

private:
    friend MsgBox& rt::singleton<MsgBox>();
    MsgBox() : MsgBoxBase(NAME) {}

    struct Plain;
    Plain* plain() const; // none for a box of parts
    static void askPlain(Id requester, Question question, List btns = {}, const Handler& handler = {},
                         Id addParentName = {});
    void refreshType0Ui(const Plain& asked);
    void refreshDowPubUi();
    void clickBtnOptionCallBack(int button, int option);

    rt::Borrowed<DownPubWin> downPubWin_; // for the whole run, so only the first box slides in
};

} // namespace game
