#include "sections/help/WebWindow.h"

#include "basic/component/back/Scenery.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/progressBar/ProgressBar.h"
#include "utils/FrameRate.h"
#include "utils/events/TouchObjects.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::WebPage;

constexpr int firstRetry = 1000, longestRetry = 30'000;
constexpr double pageScale = 1.75; // design pixels for one px: the usual letters of a page are then those of a window

double bandY() { return Ui::topH1() + Ui::mapH1(); }

rt::Bytes readPicture(const std::string& path)
{
    const bool isResource = !path.starts_with('/') && path.find(':') == path.npos && path.find("..") == path.npos;
    if (!isResource || !Resources::hasData(path)) return {};
    const auto file = Resources::readData("WebWindow", path, DataType::binary).as<rt::ByteBuffer>();
    return file ? rt::Bytes(file->view().begin(), file->view().end()) : rt::Bytes();
}

} // namespace

// --- The game's look

std::string WebWindow::styleSheet()
{
    return Resources::readData("WebWindow", "pages/page.css", DataType::string).text();
}

std::string WebWindow::pageOf(std::string_view title, std::string_view body)
{
    return rt::textOf("<html><head><style>", styleSheet(), "</style></head><body><div class=\"sheet\"><h1>",
                      rt::escapeHtml(title), "</h1>", body, "</div></body></html>");
}

// --- Life

void WebWindow::showFun()
{
    ModWinBase::showFun();
    makePage();
    runCurModule();
}

void WebWindow::hideFun()
{
    stopCurModule();
    rt::App::instance().cancel(retry_);
    if (page_) std::exchange(page_, nullptr)->dispose();
    ModWinBase::hideFun();
    disposeUi();
}

void WebWindow::initUiFun()
{
    ModWinBase::initUiFun();
    topSprite()->addChild(keep(Scenery::surroundings(Scenery::study))); // for pages without a ground of their own
    const double reach = Ui::px(2);
    const auto addBand = [&](double y, double height) {
        const auto band = keep(makeImage("page_band", name(), {-reach, y, Ui::stageW() + 2 * reach, height}));
        topSprite()->addChild(band);
        TouchObjects::add(band.get(), name(), "band", boxOf(*band));
    };
    if (Ui::extH() > 0) addBand(0, Ui::extH());
    addBand(bandY(), Ui::bottomWH() + Ui::extBotH());

    const auto button = keep(QmButton::borrow(QmButtonStyle::BtnB_V2, closeKey_));
    button->setType(2);
    button->setText(say("helpView_closeBtn_gB"));
    button->setMouseEvtFun(rt::handler(this, &WebWindow::close));
    centreIn(*button, {0, bandY(), Ui::stageW(), std::min(Ui::bottomWH(), Ui::stageH() - bandY())});
    topSprite()->addChild(button);
}

void WebWindow::initEvtFun()
{
    ModWinBase::initEvtFun();
    listen(Sections::NEXT_MOD_OPEN, rt::handler(this, [this](const rt::Key&, const rt::Value& next) {
               if (next != name().text()) hide();
           }));
    eachFrame(rt::handler(this, [this] { page_->setOnStage(!ProgressBar::instance().show()); })); // which is no screen
}

void WebWindow::close() { Sections::clearSection(name(), true); }

// --- The page

void WebWindow::makePage()
{
    page_ = rt::make<WebPage>();
    page_->setViewport({0, Ui::extH(), Ui::stageW(), bandY() - Ui::extH()});
    page_->setScale(Ui::px(pageScale));
    page_->readPicture = rt::handler(&readPicture);
    retryDelay_ = firstRetry;

    const auto stay = [this](rt::Event& change) {
        change.cancel();
        page_->back();
    };
    page_->addEventListener(WebPage::locationChanging, rt::handler(this, stay));
    page_->addEventListener(WebPage::locationChange, rt::handler(this, stay));
    page_->addEventListener(WebPage::error, rt::handler(this, &WebWindow::onError));
    page_->addEventListener(WebPage::complete, rt::handler(this, [this] { retryDelay_ = firstRetry; }));
    page_->addEventListener(WebPage::scrolling, rt::handler(this, [this](rt::Event& news) {
                                FrameRate::instance().setFrameRate(name(), news.data.truthy(),
                                                                   FrameRate::PLAY_SCROLL_AREA_FRAME_RATE);
                            }));
    page_->setOnStage(true);
}

void WebWindow::showText(std::string html)
{
    loadSoon([this, html = std::move(html)] { page_->loadText(html); });
}

void WebWindow::showAddress(std::string address)
{
    loadSoon([this, address = std::move(address)] { page_->loadAddress(address); });
}

void WebWindow::loadSoon(std::function<void()> load)
{
    load_ = std::move(load);
    const auto loadNow = [this] {
        if (const auto due = std::exchange(load_, {}); due && page_) due();
    };
    DelayCall::addFrameEvtFun(name(), rt::handler(this, loadNow), 1, 1);
}

void WebWindow::onError()
{
    rt::App::instance().cancel(retry_);
    retry_ = rt::App::instance().after(retryDelay_, rt::handler(page_.get(), &WebPage::reload));
    retryDelay_ = std::min(2 * retryDelay_, longestRetry);
}

} // namespace game
