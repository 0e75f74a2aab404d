// What cannot be shown yet still answers, once: fights wait for their videos, and pages are reloaded on every error.
#include "runtime/app/Driver.h"
#include "runtime/media/Video.h"
#include "runtime/media/WebPage.h"

using namespace rt;

namespace {

struct Caller : Counted
{
    void onEnded(Event& event)
    {
        answers.push_back(std::string(event.data.text()));
        if (answers.size() == 1) video->play({}, {}); // again
    }
    void onError()
    {
        ++errors;
        page->reload();
    }
    Ref<Video> video = make<Video>();
    Ref<WebPage> page = make<WebPage>();
    std::vector<std::string> answers;
    int errors = 0;
};

} // namespace

TEST(Unsupported, AnswersOnce)
{
    Driver driver;
    const auto caller = make<Caller>();
    caller->video->addEventListener(Video::ended, handler(caller.get(), &Caller::onEnded));
    caller->page->addEventListener(WebPage::error, handler(caller.get(), &Caller::onError));
    caller->video->play({}, {});
    caller->page->loadText("<p>help</p>");
    EXPECT_EQ(caller->errors, 0);
    driver.step(5);
    EXPECT_EQ(caller->answers, (std::vector<std::string>{"not supported", "not supported"}));
    EXPECT_EQ(caller->errors, 1);

    caller->video->play({}, {});
    caller->video->close();
    caller->page->loadAddress("https://example.org");
    caller->page->dispose();
    driver.step(5);
    EXPECT_EQ(caller->answers.size(), 2u);
    EXPECT_EQ(caller->errors, 1);
}
