#include "sections/libaoma/libaoma.h"

#include "basic/ApplicationConfigure.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "core/TopBars.h"
#include "runtime/io/Address.h"
#include "sections/help/WebView.h"
#include "utils/Channel.h"

namespace game {

std::string libaoma::pageAddress()
{
    const std::string own = ConAtvPubBase::instance().getAtvConfig("LiBaoMa")["libaoURL1"].text();
    return rt::textOf(own.empty() ? ApplicationConfigure::GIFT_CODE_URL : own,
                      "?uid=", rt::percentEncoded(UserData::uid()), "&source=", rt::percentEncoded(Channel::source()),
                      "&plat=", rt::percentEncoded(ApplicationConfigure::PLANT_FORM));
}

// It leaves first, so that the page leads back to the screen before it.
void libaoma::initComplete()
{
    Sections::clearSection(NAME);
    Sections::show(WebView::NAME, NAME, WebView::createParam(pageAddress()));
}

TopBarType::Word libaoma::getTopBarValue() const
{
    return TopBars::WEALTH | TopBarType::USR_ICON | TopBarType::USR_ICON_NAME;
}

std::string libaoma::getTimeOpenStr(const rt::Key&, const rt::Key&) const
{
    const std::string tip = say("libaoma_tip");
    return tip == "libaoma_tip" ? "" : tip;
}

} // namespace game
