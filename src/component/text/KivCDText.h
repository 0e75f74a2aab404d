// A text that counts down by itself. It holds its end on the game's clock, so it is right after a pause, too.
//
//     const auto left = keep(KivCDText::borrow());
//     left->init(QmTFStyle::CD_TF0, seconds, false, rt::handler(this, &Barn::refresh));              01:02:03
//     left->resetCDTime(CDTimeTF::TYPE_YELLOW_TF0, "d天h小时m分s秒", seconds, onEnd, prefix);       1小时2分3秒
//
// The end function is called once, when a running count reaches zero. A count that is set to 0 or less calls nothing.
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledSprite.h"
#include "utils/DelayCall.h"

namespace game {

class KivCDText final : public PooledSprite<KivCDText, QmTextfield>
{
public:
    static constexpr auto NAME = "KivCDText";
    static constexpr auto TYPE_YELLOW_TF0 = "TYPE_YELLOW_TF0", TYPE_BLACK_TF0 = "TYPE_BLACK_TF0"; // two more styles
    using End = rt::Handler<void()>;

    static rt::Ref<KivCDText> getKivCDText() { return take(); }
    static void disKivCDText(const rt::Ref<KivCDText>& text) { giveBack(text); }
    static rt::Ref<KivCDText> getObject() { return take(); }
    static void disObject(const rt::Ref<KivCDText>& text) { giveBack(text); }

    void init(const rt::Key& style, double seconds = 0, bool withoutHours = false, const End& end = {});
    void resetCDTime(const rt::Key& style, std::string_view format, double seconds, const End& end = {},
                     std::string_view prefix = {});
    void resetEndTimeStamp(const rt::Key& style, std::string_view format, std::int64_t endTimeStamp,
                           const End& end = {}, std::string_view prefix = {});

    std::int64_t time() const;    // the seconds that are left; one that has begun counts
    void setTime(double seconds); // counts on from there
    void setComCallBack(const End& end) { end_ = end; }
    void setShowHour(bool showsHours);
    void setPrefixText(std::string_view text);
    void setPostfixText(std::string_view text);

    // In a format d, h, m and s stand for days, hours, minutes and seconds; the largest of them takes all that is above
    // it. Doubled they have two digits ("fullhh" is "hh"); single ones are left out while they lead with 0.
    static std::string format(std::string_view format, std::int64_t seconds);

    void sclear() override;

private:
    void setStyle(const rt::Key& style);
    void countTo(std::int64_t endMs);
    void tick();
    void refresh();

    std::string format_ = "hh:mm:ss", prefix_, postfix_;
    std::int64_t endMs_ = 0, shown_ = 0;
    End end_;
    DelayCall::Key frameKey_ = 0; // while it runs
};

using CDTimeTF = KivCDText;

} // namespace game
