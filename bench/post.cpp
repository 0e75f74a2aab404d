// Pages, the chat and the list of mails. Opening is their own work; scrolling includes the drawing.
#include "basic/usrdtsystem/UMail.h"
#include "bench/Measure.h"
#include "bench/WidgetStage.h"
#include "component/scrollArea/ScrollArea.h"
#include "core/Sections.h"

#include "sections/chatroom/ChatRoom.h"
#include "sections/help/HelpManager.h"
#include "sections/help/WebWindow.h"
#include "sections/mail/MailListWindow.h"
#include "utils/ApplicationState.h"

using namespace widgetStage;
using namespace std::chrono_literals;

namespace {

int swing(int reach) // to and fro, a little further each time
{
    static int step = 0;
    return std::abs(++step * 37 % (2 * reach) - reach);
}

// Before the stage is opened: a software GPU then works in this thread, whose time is measured.
void measureDrawing() { setenv("LP_NUM_THREADS", "0", 0); }

// --- Pages

rt::WebPage& page()
{
    static const auto& one = *new auto([] {
        recruits(0);
        HelpManager::instance().setup();
        const auto made = rt::make<rt::WebPage>();
        made->setViewport({0, 0, stageWidth, stageHeight});
        made->setScale(UiBaseConfig::px(1.75));
        return made;
    }());
    return *one;
}

void openHelp(const char* id)
{
    rt::WebPage& view = page();
    view.loadText(HelpManager::instance().setupId(id));
}

void openRows()
{
    rt::WebPage& view = page();
    std::string rows;
    for (int i = 0; i < 200; ++i)
        rows += rt::textOf("<tr><td class=time>7月19日 09:", i % 60, "<td><span class=name>长风万里</span>为同盟捐献了",
                           i, "文铜钱");
    view.loadText(WebWindow::pageOf("盟志", "<table>" + rows + "</table>"));
}

void scrollPage()
{
    measureDrawing();
    if (page().textInView().find("捐献了") == std::string::npos) openRows();
    View::getContainByKey("topSprite")->removeAll();
    page().setOnStage(true);
    page().scrollTo(swing(5000));
    frame();
    page().setOnStage(false);
}

// --- Windows

void addLine()
{
    static int serial = 0;
    ++serial;
    const auto text =
        rt::textOf("AA1f9000000", serial % 9, "#$", 1'563'681'600 + serial,
                   "#$0#$新来的听一句：先跟着剧情走，别急着乱打，钱库满了先扩建。/捋须#$长风万里#$#$凌烟阁");
    MsgListManager::instance().setUpWorldMsg(rt::record({{"channel", 0}, {"text", text}}));
}

void needPost()
{
    [[maybe_unused]] static const bool isThere = [] {
        recruits(0);
        ApplicationState::setState(ApplicationState::ACTIVATE);
        const auto layer = View::getContainByKey("topSprite");
        Sections::registerContains(SectionType::MDIFORM,
                                   {View::getRenderByKey("bottom3D"), layer, View::getRenderByKey("top3D"), layer});
        Sections::regist(ChatRoom::instance());
        Sections::regist(MailListWindow::instance());
        MsgListManager::instance().setup();
        for (int i = 0; i < 50; ++i)
            addLine();
        const rt::Value mails = rt::record();
        for (int i = 0; i < 200; ++i)
            mails.set(rt::textOf("mail", i),
                      rt::record({{"title", rt::textOf("第", i, "封信")}, {"type", i % 2}, {"extDt", rt::array()}}));
        Notice::dispatchEvent("userMailDataRefreshed",
                              rt::record({{"type", 10}, {"persionalMail", rt::record({{"mailList", mails}})}}));
        return true;
    }();
}

template <class Window>
void open()
{
    needPost();
    ChatRoom::instance().stopSection();
    MailListWindow::instance().stopSection();
    View::getContainByKey("topSprite")->removeAll();
    Window::instance().startSection(Window::createParam(), "bench");
    frame();
}

template <class Window>
void need()
{
    needPost();
    if (!Window::instance().showing() || !Window::instance().bottomSprite()->parent()) open<Window>();
}

ScrollArea* areaIn(const rt::Sprite& sprite, double leastHeight)
{
    for (const auto& child : sprite.children()) {
        auto* area = dynamic_cast<ScrollArea*>(child.get());
        const auto* inner = dynamic_cast<const rt::Sprite*>(child.get());
        if (!area && inner) area = areaIn(*inner, leastHeight);
        if (area && area->itemHeight() > leastHeight) return area;
    }
    return nullptr;
}

template <class Window>
void scroll()
{
    measureDrawing();
    need<Window>();
    ScrollArea* area = areaIn(*Window::instance().bottomSprite(), 2 * stageHeight);
    if (!area) throw rt::Error("there is nothing to scroll");
    area->setItemY(-swing(4000));
    frame();
}

void opening() { spend(100ms); }
void oneFrame() { spend(16ms); }

const Measure
    chapter("page: open a chapter of the help", "the 100 ms it may cost", 1, [] { openHelp("GuiYuan"); }, opening);
const Measure
    book("page: open the whole help", "the 300 ms it may cost", 1, [] { openHelp(""); }, [] { spend(300ms); });
const Measure rows("page: open 200 rows", "the 100 ms it may cost", 1, openRows, opening);
const Measure rowsScrolled("page: scroll 200 rows", "a frame at 60 a second", 1, scrollPage, oneFrame);
const Measure chat("post: open a chat of 50 lines", "the 100 ms it may cost", 1, open<ChatRoom>, opening);
const Measure chatScrolled("post: scroll a chat of 50 lines", "a frame at 60 a second", 1, scroll<ChatRoom>, oneFrame);
const Measure line(
    "post: a new line in the chat", "the 3 ms it may cost", 1, [] { need<ChatRoom>(), addLine(); }, [] { spend(3ms); });
const Measure mails("post: open 200 mails", "the 100 ms it may cost", 1, open<MailListWindow>, opening);
const Measure mailsScrolled("post: scroll 200 mails", "a frame at 60 a second", 1, scroll<MailListWindow>, oneFrame);

} // namespace
