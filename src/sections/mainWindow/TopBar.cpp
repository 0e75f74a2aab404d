#include "sections/mainWindow/TopBar.h"

#include "basic/LocalResPath.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/img/PubMask.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "utils/Notice.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

const rt::Key TopBar::NAME{"TopBar"};

namespace {

using Ui = UiBaseConfig;

// From the right to the left.
struct Purse
{
    const char* picture;
    const char* wealthId; // that of the recharged gold begins like that of all gold
    int (UMoneyFoodEtc::*amount)() const;
};
constexpr Purse purses[]{
    {"main_userMoney", "userMoney", &UMoneyFoodEtc::getUserMoney},
    {"main_food", "food", &UMoneyFoodEtc::getFood},
    {"main_gameMoney", "gameMoney", &UMoneyFoodEtc::getGameMoney},
};

// In pixels of the design.
constexpr double beamShadow = 12.0 / 72; // of the beam's height, below it
constexpr double headSide = 116, headInset = 9, headX = 12, headY = 8;
constexpr double counterWidth = 162, counterHeight = 42, counterGap = 20, iconSide = 46;

} // namespace

// --- Who asks for the bar

void TopBar::initFun()
{
    ModWinBase::initFun();
    Notice::addEventListener(NAME, Sections::SECTIONS_CHANGED, rt::handler(this, &TopBar::onSections));
}

void TopBar::disposeFun()
{
    Notice::removeEventListener(NAME, Sections::SECTIONS_CHANGED, rt::handler(this, &TopBar::onSections));
    ModWinBase::disposeFun();
}

void TopBar::onSections()
{
    if (!showing()) return show();
    const auto section = Sections::nearActSection();
    const auto word = section ? section->getTopBarValue() : TopBarType::NONE;
    if (word & TopBarType::HAS_NO_EFFECT) return;
    bottomSprite()->setVisible(word != TopBarType::NONE);
    refresh();
}

// --- What it shows

void TopBar::showFun()
{
    ModWinBase::showFun();
    onSections();
}

void TopBar::initEvtFun()
{
    ModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &TopBar::onData));
}

void TopBar::onData(const DataChange& change)
{
    if (change.area == UserData::personalKey() && change.rootKey == RootKey::DATA_INDEX9)
        refreshSoon(rt::handler(this, &TopBar::refresh));
}

void TopBar::refresh()
{
    for (std::size_t i = 0; i < counters_.size(); ++i) {
        const auto& [text, right, icon] = counters_[i];
        text->setText(ConResortUsrValue::getSortedNumTxt((UMoneyFoodEtc::instance().*purses[i].amount)()));
        text->setX(right - text->width());
    }
    const UIdentity& player = UIdentity::instance();
    name_->setText(rt::plainText(player.getUsrNickName()));
    nameBack_->setWidth((name_->x() + name_->width() + Ui::px(26) - nameBack_->x()) / Ui::standardScale());
    head_->setTextureName(LocalResPath::getUserHeadIconPath("u" + player.getUsrIconId()));
}

std::optional<rt::Point> TopBar::counterOf(std::string_view wealthId) const
{
    for (std::size_t i = 0; i < counters_.size(); ++i)
        if (wealthId.starts_with(purses[i].wealthId)) return counters_[i].icon;
    return {};
}

// --- Its parts

void TopBar::initUiFun()
{
    ModWinBase::initUiFun();
    root_ = keep(rt::make<rt::Sprite>());
    bottomSprite()->addChild(root_);
    const auto beam = keep(QmImage::borrow("main_beam", NAME));
    beam->setWidth(Ui::stageW());
    beam->setHeight(Ui::topH1() * (1 + beamShadow));
    root_->addChild(beam);
    addPlayer();
    addCounters();
}

// The head hangs over the beam's edge; the name comes out from behind it.
void TopBar::addPlayer()
{
    const double scale = Ui::standardScale(), side = Ui::px(headSide), inner = side - 2 * Ui::px(headInset);
    const rt::Point corner{Ui::px(headX), Ui::extH() + Ui::px(headY)};
    nameBack_ = keep(QmImage::borrow("win_field", NAME));
    nameBack_->setScaleX(scale);
    nameBack_->setScaleY(scale);
    nameBack_->setHeight(46);
    nameBack_->moveTo(corner.x + side / 2, Ui::topH1() + Ui::px(8));
    root_->addChild(nameBack_);
    name_ = keep(QmTextfield::borrow(QmTFStyle::ServerStatus_TF));
    name_->setType(2);
    name_->setText("主公");
    name_->moveTo(corner.x + side + Ui::px(10), nameBack_->y() + (Ui::px(46) - name_->height()) / 2);
    root_->addChild(name_);

    const auto round = rt::make<rt::Sprite>();
    head_ = keep(QmImage::borrow(LocalResPath::getUserHeadIconPath("u1000"), NAME));
    head_->setWidth(inner);
    head_->setHeight(inner);
    round->addChild(head_);
    PubMask::put(*round, PubMask::circle, inner, inner);
    round->moveTo(corner.x + Ui::px(headInset), corner.y + Ui::px(headInset));
    root_->addChild(round);
    const auto ring = keep(QmImage::borrow("main_ring", NAME));
    ring->setWidth(side);
    ring->setHeight(side);
    ring->moveTo(corner.x, corner.y);
    root_->addChild(ring);
}

void TopBar::addCounters()
{
    const double scale = Ui::standardScale(), middle = Ui::extH() + Ui::topH2() * 0.46;
    const auto settings = keep(QmButton::borrow(QmButtonStyle::iconBtnSet, "TopBar_set"));
    settings->setMouseEvtFun(rt::handler(this, &TopBar::openSettings));
    settings->moveTo(Ui::stageW() - Ui::px(8) - settings->width(), middle - settings->height() / 2);
    root_->addChild(settings);

    counters_.clear();
    double right = settings->x() - Ui::px(counterGap);
    const double room = (right - Ui::px(headX + headSide)) / scale / double(std::size(purses)); // little on slim phones
    const double wellWidth = std::min(counterWidth, room - counterGap);
    for (const auto& purse : purses) {
        const auto well = keep(QmImage::borrow("win_field", NAME));
        well->setScaleX(scale);
        well->setScaleY(scale);
        well->setWidth(wellWidth);
        well->setHeight(counterHeight);
        const double left = right - Ui::px(wellWidth);
        well->moveTo(left, middle - Ui::px(counterHeight) / 2);
        root_->addChild(well);
        const auto icon = keep(QmImage::borrow(purse.picture, NAME));
        icon->setWidth(Ui::px(iconSide));
        icon->setHeight(Ui::px(iconSide));
        icon->moveTo(left - Ui::px(6), middle - icon->height() / 2);
        root_->addChild(icon);
        const auto amount = keep(QmTextfield::borrow(QmTFStyle::MoneyBar_TF1));
        amount->setText("0");
        amount->setY(middle - amount->height() / 2);
        root_->addChild(amount);
        counters_.push_back({amount, right - Ui::px(14), {icon->x() + icon->width() / 2, middle}});
        right = left - Ui::px(counterGap);
    }
}

void TopBar::openSettings() { Sections::actSection("GameSetting", {}, NAME); }

} // namespace game
