#include "runtime/media/WebPage.h"

#include "runtime/app/App.h"

namespace rt {

const Key WebPage::error{"error"};
const Key WebPage::locationChanging{"locationChanging"};
const Key WebPage::locationChange{"locationChange"};

void WebPage::loadText(std::string_view) { refuse(); }
void WebPage::loadAddress(std::string_view) { refuse(); }

void WebPage::refuse()
{
    auto& app = App::instance();
    app.cancel(answer_); // a page that is replaced before it came gives no answer
    answer_ = app.after(0, handler(this, [this] { dispatchEvent(error, "not supported"); }));
}

void WebPage::dispose()
{
    App::instance().cancel(answer_);
    removeEventListeners();
    onStage_ = false;
}

} // namespace rt
