/*
 * Asks for a new name for a city and sends it once it passes the checks made here. reset() fixes
 * the city, draw() builds the form around it, and confirm() reads the field that draw() left in
 * field_.
 */
#include "sections/city/mod/ModifyCityNameWin.h"

#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "sections/city/CityParam.h"

namespace game {

bool ModifyCityNameWin::reset(const rt::Value& actPar)
{
    const auto city = cityOfParam(actPar, "curCity");
    if (!city) return false;
    // Another city drops what was built for the last one. The new city is stored after release(),
    // since disposeUiFun() sets city_ to null.
    if (city != city_) release();
    city_ = city;
    return SheetBox::reset(actPar);
}

void ModifyCityNameWin::initEvtFun()
{
    SheetBox::initEvtFun();
    // A city that is no longer the player's cannot be renamed, so the form closes.
    watch(*city_, rt::handler(this, [this] {
        if (!city_->isUsrMaster()) close();
    }));
    listen(Logic87Editor::EVENT, rt::handler(this, [this](const rt::Key&, const rt::Value& proposal) {
               if (const auto field = field_.lock()) field->setText(rt::toText(proposal["data"].orElse("")));
           }));
}

void ModifyCityNameWin::disposeUiFun()
{
    city_ = nullptr;
    SheetBox::disposeUiFun();
}

SheetBox::Look ModifyCityNameWin::draw(Sheet& sheet)
{
    sheet.text(say("cityName_des", rt::record({{"name", city_->name()}})));
    field_ = sheet.field(NAME, {});
    sheet.line();
    sheet.costOf("pvpcity_gaiming");
    return {.title = say("cityName_set"), .buttons = ownButtons()};
}

// Cost, length and whether the name is taken are for the server to judge.
void ModifyCityNameWin::confirm()
{
    const auto field = field_.lock();
    if (!rules::isPlainName(field->text())) return refuse("user_invalidchar");
    // Without a result nothing is sent and the form stays open.
    const auto wanted = decentWords(*field, field->text(), "nickName_invalidName");
    if (!wanted) return;
    DoCityAction::setPvpCityName(city_->area(), city_->cityKey(), *wanted);
    close();
}

} // namespace game
