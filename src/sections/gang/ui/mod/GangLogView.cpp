#include "sections/gang/ui/mod/GangLogView.h"

#include "basic/language/Languages.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/rules/Tables.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "sections/help/LogRows.h"
#include "sections/message/FlyBox.h"
#include "utils/filesystem/FileEditor.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

using rt::Value;

constexpr auto templatePath = "res/ganglog/ganglog.htm";

struct Kind
{
    const char *name, *text = name;
};
constexpr Kind REP_KEYS[]{
    {"GangLog_BeKicked"},     {"GangLog_ChangeIcon"}, {"GangLog_ChangeName"},
    {"GangLog_ChangeNotice"}, {"GangLog_Create"},     {"GangLog_Donate", "GangLog_DonateVer1"},
    {"GangLog_DownPos"},      {"GangLog_Exit"},       {"GangLog_LvUp"},
    {"GangLog_NewMem"},       {"GangLog_Retake"},     {"GangLog_UpPos"},
    {"GangLog_Welfare"},
};
constexpr std::pair<const char*, const char*> holes[]{
    {"name", "name"}, {"other", "name"}, {"text", "quoted"}, {"num", "good"}}; // and their classes

std::string rowsOf(const Value& log, const Value& texts)
{
    std::vector<LogLine> lines;
    for (const Value entry : log.items()) {
        const Value text = texts[rules::keyOf(entry["kind"])];
        if (!text.isText()) continue;
        const Value pieces = rt::record({{"post", marked("good", gang::positionName(rt::toInt(entry["post"])))}});
        for (const auto& [hole, styleClass] : holes)
            pieces.set(hole, marked(styleClass, rules::textOrEmpty(entry[hole])));
        lines.push_back({rt::toInt64(entry["time"]), fillHoles(text.text(), pieces)});
    }
    return logRows(std::move(lines));
}

void save(const std::string& gangId, const std::string& page)
{
    const auto isPlain = [](unsigned char sign) {
        return sign < 128 && (std::isalnum(sign) || sign == '_' || sign == '-');
    };
    if (!std::ranges::all_of(gangId, isPlain)) return;
    FileEditor::instance().writeDataAsync(rt::File::storage().inside("res/ganglog" + gangId + ".htm"), DataType::string,
                                          page);
}

} // namespace

void GangLogView::initEvtFun()
{
    WebWindow::initEvtFun();
    DoGangAction::addGangDataChangeHandler(rt::handler(this, &GangLogView::refreshUi), NAME);
    atEnd([] { DoGangAction::dltGangDataChangeHandler(NAME); });
}

void GangLogView::runCurModFun()
{
    shown_.clear();
    const auto gang = GGangList::instance().getGangDt(gangId());
    if (!gang) return;
    if (gang->logData().isArray() && gang->logTimeStamp() == gang->timeStamp()) return refreshUi();
    DoGangAction::getGangLog(gangId());
}

std::string GangLogView::gangId() const { return rules::textOrEmpty(sectionSwitch()["gangId"]); }

void GangLogView::refreshUi()
{
    const auto gang = GGangList::instance().getGangDt(gangId());
    if (!gang || !gang->logData().isArray()) return;
    const Value blank = Resources::readData(NAME, templatePath, DataType::string);
    if (!blank.truthy()) return refreshSoon(rt::handler(this, &GangLogView::giveUp)); // it cannot close while it opens
    const std::string page =
        pageOf(gang->gangName() + " · " + say("Gang_Log"),
               fillMarkers(rt::toText(blank),
                           {{"@ganglog@", rowsOf(gang->logData(), texts().byKind)}, {"@loginfo@", texts().json}}));
    if (std::exchange(shown_, page) == page) return;
    save(gangId(), page);
    showText(page);
}

void GangLogView::giveUp()
{
    close();
    FlyBox::addFlyMsg(say("GangLog_Unreadable"), NAME);
}

const GangLogView::Texts& GangLogView::texts()
{
    if (texts_ && texts_->version == Languages::ver()) return *texts_;
    const Value byKind = rt::record();
    for (const auto& [name, text] : REP_KEYS)
        byKind.set(name, say(text));
    return texts_.emplace(Texts{Languages::ver(), byKind, jsonForPage(byKind)});
}

} // namespace game
