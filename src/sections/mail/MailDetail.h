// One mail in full, with its own buttons. The arrows in the top bar page through the others of its list.
#pragma once

#include "basic/usrdtsystem/mail/Mail.h"
#include "core/CoverableWin.h"

namespace game {

class MailDetail final : public CoverableWin
{
public:
    static constexpr auto NAME = "MailDetail";
    static MailDetail& instance() { return rt::singleton<MailDetail>(); }
    // It keeps a list of its own, from which it drops the mails that go meanwhile.
    static rt::Value createParam(const rt::Value& mails, int index, int count)
    {
        return rt::record({{"mailVec", mails.slice(0, count)}, {"curIndex", index}, {"maxNum", count}});
    }

    TopBarType::Word getTopBarValue() const override { return Section::getTopBarValue() | TopBarType::SECOND_BAR; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override { turn(0); }

private:
    friend MailDetail& rt::singleton<MailDetail>();
    MailDetail() : CoverableWin(NAME) {}

    void turn(int step);
    void refreshUi();
    void addPager();
    double addButtons();
    double addRewards(const rt::Rect& sheet);
    double addSignature(const rt::Rect& sheet);
    void addText(const rt::Rect& sheet);
    void addLine(const rt::Rect& sheet, double y);
    template <class T>
    rt::Ref<T> put(rt::Ref<T> part);

    void press(int index, bool force);
    bool wouldOverflow(int index);
    static void send(const rt::Key& id, int index);

    rt::Borrowed<Mail> mail_;
};

} // namespace game
