#include "sections/message/MsgBox.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/button/QmButton.h"
#include "basic/language/Languages.h"
#include "core/Sections.h"

namespace game {

const rt::Key MsgBox::NAME{"MsgBox"};

namespace {

using Ui = UiBaseConfig;

// In pixels of the design.
constexpr double widest = 780, gap = 40, buttonGap = 24, widestButton = 250;

} // namespace

// --- Asking

void MsgBox::addMsg(const std::string& msg, const rt::Key& requester, const std::string& title, const rt::Value& btns,
                    const Handler& handler)
{
    if (!requester) return;
    const int number = ++instance().count_;
    instance().handlers_[number] = handler;
    const rt::Value buttons = btns.size() ? btns : rt::array({rt::record({{"bType", 0}})});
    Sections::actSection(NAME, rt::record({{"msg", msg}, {"title", title}, {"btns", buttons}, {"handler", number}}),
                         requester);
}

void MsgBox::addConfirmMsg(const std::string& msg, const rt::Key& requester, const std::string& title,
                           const rt::Handler<void()>& confirmHandler, const rt::Handler<void()>& cancelHandler)
{
    const auto answer = [=](int button) {
        if (button == 1) confirmHandler();
        if (button == 0) cancelHandler();
    };
    const Handler handler = rt::handler(&instance(), answer);
    addMsg(msg, requester, title, rt::array({rt::record({{"bType", 1}}), rt::record({{"bType", 0}})}), handler);
}

// --- The answer

void MsgBox::disActPar(const rt::Value& actPar) { handlers_.erase(rt::toInt(actPar["handler"])); }

void MsgBox::close(int button)
{
    const auto found = handlers_.find(rt::toInt(sectionSwitch()["handler"]));
    const auto handler = found == handlers_.end() ? Handler() : found->second;
    Sections::backSection();
    handler(button);
}

bool MsgBox::tryDoEscapeEvtFun()
{
    close(-1);
    return true;
}

// --- Look

void MsgBox::showFun()
{
    DownPopWinMod::showFun();
    runCurModule();
}

void MsgBox::hideFun()
{
    stopCurModule();
    DownPopWinMod::hideFun();
}

void MsgBox::runCurModFun()
{
    const rt::Value asked = sectionSwitch();
    const double width = std::min(Ui::px(widest), Ui::bottomBarWid() - Ui::px(20));
    const std::string title = rt::toText(asked["title"].orFalsy(Languages::getLanguage("MsgBox_DefTitle")));
    panel_ = rt::make<ModalPanel>(NAME, width, title, rt::handler(this, [this] { close(-1); }));
    const double textBottom = addText(rt::toText(asked["msg"]));
    panel_->fit(addButtons(asked["btns"], textBottom + Ui::px(gap)));
    topSprite()->addChild(panel_);
}

void MsgBox::stopCurModFun()
{
    panel_->removeFromParent();
    panel_ = nullptr;
}

double MsgBox::addText(const std::string& text)
{
    const auto field = panel_->add(QmTextfield::borrow(QmTFStyle::Intro_Big_TF));
    field->setType(2);
    field->setMultiLine(true);
    field->setWidth(panel_->panelWidth() - 2 * ModalPanel::margin());
    field->setHAlign("center");
    field->setText(text);
    field->moveTo(ModalPanel::margin(), panel_->contentTop());
    return field->y() + field->height();
}

double MsgBox::addButtons(const rt::Value& buttons, double y)
{
    const rt::Value row = QmBtnPm::getAtsBtnsFromObjs(buttons)["btnPmObjVec"];
    const double between = Ui::px(buttonGap), room = panel_->panelWidth();
    const int count = row.size();
    const double width = std::min(Ui::px(widestButton), (room - 2 * ModalPanel::margin() + between) / count - between);
    double x = (room - count * (width + between) + between) / 2;
    for (int i = 0; i < count; ++i, x += width + between) {
        const auto button = panel_->add(QmButton::borrow(QmButtonStyle::BtnC_V2, rt::textOf(NAME.text(), "_", i)));
        button->setType(rt::toInt(row[i]["type"]));
        button->setBkWidth(width);
        button->setText(rt::toText(row[i]["name"]));
        button->setMouseEvtFun(rt::handler(this, [this, i] { close(i); }));
        button->moveTo(x, y);
    }
    return y + Ui::ButtonC_H();
}

} // namespace game
