#include "runtime/app/Driver.h"
#include "runtime/media/WebPage.h"

using namespace rt;

namespace {

struct Caller : Counted
{
    void onError()
    {
        ++errors;
        page->reload();
    }
    Ref<WebPage> page = make<WebPage>();
    int errors = 0;
};

} // namespace

TEST(Unsupported, AnswersOnce)
{
    Driver driver;
    const auto caller = make<Caller>();
    caller->page->addEventListener(WebPage::error, handler(caller.get(), &Caller::onError));
    caller->page->loadText("<p>help</p>");
    EXPECT_EQ(caller->errors, 0);
    driver.step(5);
    EXPECT_EQ(caller->errors, 1);

    caller->page->loadAddress("https://example.org");
    caller->page->dispose();
    driver.step(5);
    EXPECT_EQ(caller->errors, 1);
}
