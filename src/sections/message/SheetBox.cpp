#include "sections/message/SheetBox.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/msg/MsgFigure.h"
#include "basic/language/Say.h"
#include "basic/language/StringFilterUtils.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"

namespace game {

namespace {

constexpr auto drawn = "drawn";

} // namespace

void SheetBox::initUiFun()
{
    ModWinBase::initUiFun();
    frame_ = keep(DownPubWin::borrow());
}

void SheetBox::disposeUiFun()
{
    frame_ = nullptr;
    ModWinBase::disposeUiFun();
}

void SheetBox::redraw()
{
    if (!showing()) return;
    giveBackAll(drawn);
    const auto sheet = keep(rt::make<Sheet>(), drawn);
    Look look = draw(*sheet);
    price_ = sheet->price;
    const bool showsFigure = look.general && look.asFigure && MsgFigure::exists(*look.general);
    if (look.general && !showsFigure) {
        const auto head = keep(GenIcon::borrow(), drawn);
        head->resetGenIcon(look.general, IconBase::SIZE_TYPE1);
        look.icon = head;
    }
    frame_->open(*topSprite(), {.title = look.title,
                                .close = rt::handler(this, &SheetBox::close),
                                .icon = look.icon,
                                .content = sheet,
                                .buttons = look.buttons,
                                .click = rt::handler(this, &SheetBox::onClick),
                                .showLine = look.showLine,
                                .helpId = look.helpId});
    if (showsFigure) keep(rt::make<MsgFigure>(look.general), drawn)->standOn(*frame_);
    decorate(*frame_, *sheet);
}

void SheetBox::close() { Sections::clearSection(name(), true); }

rt::Value SheetBox::ownButtons(bool withCancel) const
{
    const auto sure = button(QmBtnPm::COLOR_RED, say("btn_sure"), QmBtnPm::BTN_KEY_CONFIRM);
    const auto cancel = button(QmBtnPm::COLOR_GREEN, say("btn_cancel"), QmBtnPm::BTN_KEY_CANCEL);
    return withCancel ? QmBtnPm::getAtsBtns(cancel, sure) : QmBtnPm::getAtsBtns(sure);
}

void SheetBox::refuse(const rt::Key& whyKey) const { FlyBox::addFlyMsg(say(whyKey), name()); }

std::optional<std::string> SheetBox::decentWords(TextBox& field, std::string_view typed, const rt::Key& whyKey) const
{
    std::string words = StringFilterUtils::instance().stringFilter(typed);
    field.setText(words);
    if (words.find('*') == words.npos) return words;
    refuse(whyKey);
    return {};
}

rt::Value SheetBox::button(int color, const std::string& text, std::string_view tag, std::string_view key,
                           std::string_view sound) const
{
    return QmBtnPm::getSglBtn(color, text, tag, rt::textOf(name(), "_", key.empty() ? tag : key), false, sound);
}

} // namespace game
