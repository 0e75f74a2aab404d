#include "sections/mainWindow/TopBar.h"

#include "basic/LocalResPath.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/img/PubMask.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "utils/Notice.h"
#include "utils/data/Base64.h"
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
    std::array<const char*, 2> fields; // of the player's main record; the amount is their sum
};
constexpr Purse purses[]{
    {"main_userMoney", {"userMoney", "userMoneyReal"}},
    {"main_food", {"food", ""}},
    {"main_gameMoney", {"gameMoney", ""}},
};

// In pixels of the design.
constexpr double beamShadow = 12.0 / 72; // of the beam's height, below it
constexpr double headSide = 116, headInset = 9, headX = 12, headY = 8;
constexpr double counterWidth = 162, counterHeight = 42, counterGap = 20, iconSide = 46;

double scaled(double pixels) { return pixels * Ui::standardScale(); }

rt::Value mainRecord() { return UserData::getPersonalData(RootKey::DATA_INDEX9); }

// As one says it: 123456 is "12.3万".
std::string spoken(double amount)
{
    for (const auto& [unit, word] : {std::pair{1e8, "亿"}, {1e4, "万"}})
        if (amount >= unit * 10) return rt::textOf(std::floor(amount / unit * 10) / 10, word);
    return rt::toText(amount);
}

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
    UserData::addDataChangeHandler(rt::handler(this, &TopBar::onData));
    frames_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &TopBar::onFrame));
}

void TopBar::disposeEvtFun()
{
    DelayCall::dlt(std::exchange(frames_, 0));
    UserData::dltDataChangeHandler(rt::handler(this, &TopBar::onData));
    ModWinBase::disposeEvtFun();
}

void TopBar::onData(const DataChange& change)
{
    isChanged_ |= change.area == UserData::personalKey() && change.rootKey == RootKey::DATA_INDEX9;
}

void TopBar::onFrame()
{
    if (std::exchange(isChanged_, false)) refresh();
}

void TopBar::refresh()
{
    const rt::Value main = mainRecord();
    for (std::size_t i = 0; i < counters_.size(); ++i) {
        double amount = 0;
        for (const auto* field : purses[i].fields)
            amount += rt::finiteOr(main[field], 0);
        const auto& [text, right] = counters_[i];
        text->setText(spoken(amount));
        text->setX(right - text->width());
    }
    const rt::Value nick = main["nickName"];
    const std::string decoded = Base64::decodeString(rt::toText(nick.orElse("")));
    name_->setText(rt::plainText(decoded.empty() ? UserData::uid() : decoded));
    nameBack_->setWidth((name_->x() + name_->width() + scaled(26) - nameBack_->x()) / Ui::standardScale());
    head_->setTextureName(LocalResPath::getUserHeadIconPath("u" + rt::toText(main["iconId"].orFalsy("1000"))));
}

// --- Its parts

void TopBar::initUiFun()
{
    ModWinBase::initUiFun();
    root_ = rt::make<rt::Sprite>();
    bottomSprite()->addChild(root_);
    const auto beam = keep(QmImage::borrow("main_beam", NAME));
    beam->setWidth(Ui::stageW());
    beam->setHeight(Ui::topH1() * (1 + beamShadow));
    root_->addChild(beam);
    addPlayer();
    addCounters();
}

void TopBar::disposeUiFun()
{
    counters_.clear();
    root_->removeFromParent();
    root_ = nullptr;
    ModWinBase::disposeUiFun();
}

// The head hangs over the beam's edge; the name comes out from behind it.
void TopBar::addPlayer()
{
    const double scale = Ui::standardScale(), side = scaled(headSide), inner = side - 2 * scaled(headInset);
    const rt::Point corner{scaled(headX), Ui::extH() + scaled(headY)};
    nameBack_ = keep(QmImage::borrow("win_field", NAME));
    nameBack_->setScaleX(scale);
    nameBack_->setScaleY(scale);
    nameBack_->setHeight(46);
    nameBack_->moveTo(corner.x + side / 2, Ui::topH1() + scaled(8));
    root_->addChild(nameBack_);
    name_ = keep(QmTextfield::borrow(QmTFStyle::ServerStatus_TF));
    name_->setType(2);
    name_->setText("主公");
    name_->moveTo(corner.x + side + scaled(10), nameBack_->y() + (scaled(46) - name_->height()) / 2);
    root_->addChild(name_);

    const auto round = rt::make<rt::Sprite>();
    head_ = keep(QmImage::borrow(LocalResPath::getUserHeadIconPath("u1000"), NAME));
    head_->setWidth(inner);
    head_->setHeight(inner);
    round->addChild(head_);
    PubMask::put(*round, PubMask::circle, inner, inner);
    round->moveTo(corner.x + scaled(headInset), corner.y + scaled(headInset));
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
    settings->moveTo(Ui::stageW() - scaled(8) - settings->width(), middle - settings->height() / 2);
    root_->addChild(settings);

    double right = settings->x() - scaled(counterGap);
    const double room = (right - scaled(headX + headSide)) / scale / double(std::size(purses)); // little on slim phones
    const double wellWidth = std::min(counterWidth, room - counterGap);
    for (const auto& purse : purses) {
        const auto well = keep(QmImage::borrow("win_field", NAME));
        well->setScaleX(scale);
        well->setScaleY(scale);
        well->setWidth(wellWidth);
        well->setHeight(counterHeight);
        const double left = right - scaled(wellWidth);
        well->moveTo(left, middle - scaled(counterHeight) / 2);
        root_->addChild(well);
        const auto icon = keep(QmImage::borrow(purse.picture, NAME));
        icon->setWidth(scaled(iconSide));
        icon->setHeight(scaled(iconSide));
        icon->moveTo(left - scaled(6), middle - icon->height() / 2);
        root_->addChild(icon);
        const auto amount = keep(QmTextfield::borrow(QmTFStyle::MoneyBar_TF1));
        amount->setText("0");
        amount->setY(middle - amount->height() / 2);
        root_->addChild(amount);
        counters_.push_back({amount, right - scaled(14)});
        right = left - scaled(counterGap);
    }
}

void TopBar::openSettings() { Sections::actSection("GameSetting", {}, NAME); }

} // namespace game
