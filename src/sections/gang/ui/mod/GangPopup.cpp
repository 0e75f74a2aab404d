#include "sections/gang/ui/mod/GangPopup.h"

#include "basic/component/window/DownPubWin.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "component/Placing.h"
#include "core/Sections.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::uint32_t hintColor = 0xAE976D;

AutoTypeSet rowsIn(const rt::Ref<rt::Sprite>& area)
{
    AutoTypeSet rows(area, {0, 0, Ui::downPubWin_Width(), 0}, AutoTypeSet::MIDDLE);
    rows.verSpace = Ui::textVerSpace2();
    return rows;
}

} // namespace

// --- Life

void GangPopup::initUiFun()
{
    const auto frame = keep(DownPubWin::borrow());
    const auto upper = rt::make<rt::Sprite>(), lower = keep(rt::make<rt::Sprite>());
    AutoTypeSet rows = rowsIn(upper);
    addContent(rows);
    addLowerArea(lower);
    frame->downAutoSetSpr()->addChild(lower);

    const auto button = [&](int color, const std::string& text, const char* tag) {
        return QmBtnPm::getSglBtn(color, text, tag, rt::textOf(name(), "_", tag));
    };
    const auto onButton = [this](ButtonBase& pressed) {
        pressed.label() == row_.confirmTag ? confirm() : void(close());
    };
    frame->open(*topSprite(),
                {.title = say(row_.title),
                 .close = rt::handler(this, [this] { close(); }),
                 .content = upper,
                 .buttons = QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, say("btn_cancel"), "cancel"),
                                                button(QmBtnPm::COLOR_RED, confirmText(), row_.confirmTag)),
                 .click = rt::handler(this, onButton)});
}

void GangPopup::addLowerArea(const rt::Ref<rt::Sprite>& area)
{
    AutoTypeSet rows = rowsIn(area);
    const auto line = keep(SplitComponent::borrow(row_.line));
    rows.add(line);
    if (!cost().isNothing()) {
        cost_ = keep(CostCmpt::borrow());
        cost_->setShowTitle(row_.hasCostTitle);
        refreshCost();
        rows.add(cost_);
        cost_->setX(Ui::leftGap0());
        rows.add(keep(SplitComponent::borrow(row_.line)));
    }
    if (!footnote().empty()) addText(rows, footnote(), 1);
}

void GangPopup::disposeUiFun()
{
    cost_ = nullptr;
    GangWindow::disposeUiFun();
}

bool GangPopup::dormant(const rt::Key&)
{
    setLayersVisible(false);
    return true;
}

bool GangPopup::close() const { return Sections::clearSection(name(), true); }

// --- Parts

void GangPopup::refreshCost(bool showsStock) const { cost_->resetItems(cost(), false, showsStock); }

rt::Value GangPopup::gold(int price)
{
    return rt::array({rt::record({{"type", GRwdCost::TYPE_WEALTH}, {"id", GRwdCost::ID_USER_MONEY}, {"num", price}})});
}

rt::Ref<QmTextfield> GangPopup::addText(AutoTypeSet& rows, const std::string& text, int variant)
{
    const auto field = makeText(QmTFStyle::Intro_TF, text, variant);
    rows.add(field);
    return field;
}

void GangPopup::addLine(AutoTypeSet& rows, std::initializer_list<rt::Ref<rt::Node2D>> parts)
{
    double height = 0, x = 0;
    for (const auto& part : parts)
        height = std::max(height, part->height());
    const auto line = rt::make<rt::Sprite>();
    for (const auto& part : parts) {
        centreIn(*part, {x, 0, part->width(), height});
        x += part->width() + Ui::leftGap2();
        line->addChild(part);
    }
    rows.add(line);
    line->setX(Ui::leftGap0());
}

rt::Ref<TextBox> GangPopup::addBox(AutoTypeSet& rows, const rt::Key& hint, TextBoxOptions options)
{
    const double width = Ui::bottomBarWid() * 2 / 3;
    options.hint = say(hint);
    options.hintColor = hintColor;
    if (options.multiline) {
        options.textOffset = Ui::px(10);
        options.textWidth = width - Ui::px(50);
    }
    const auto box = keep(TextBox::borrow());
    box->resetBox(name(), QmTFStyle::Gang_OptTF, width, Ui::px(options.multiline ? 200 : 60), options);
    rows.add(box);
    return box;
}

} // namespace game
