/*
 * Reads a story's configuration by id and hands out its parts, each built at its first request and
 * kept until the story is disposed. A part copies nothing but its own row out of the story, so
 * resetStory has to come before getPart. Fields that may hold one value or a list go through
 * listOf, which gives callers an array either way.
 */
#include "basic/usrdtsystem/story/Story.h"

#include "basic/usrdtsystem/BINOBJ/BINstoryListMerge.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UsrDtErrorMsg.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game {

using rt::Key;
using rt::Value;

// --- A part

StPart::StPart() = default;
StPart::~StPart() = default;

void StPart::resetStPart(const Story& story, const Key& partKey)
{
    clear();
    id_ = partKey;
    config_ = story.storyCfg()[partKey];
    init();
}

void StPart::disposeFun()
{
    config_ = {};
    general_ = {};
    PooledView::disposeFun();
}

const rt::Ref<General>& StPart::general()
{
    // An empty reference is not remembered as a result: as long as no general is found, each call
    // looks again.
    if (!general_) general_ = General::ofId(text("sIcon"));
    return general_;
}

std::vector<Key> StPart::cityID() const
{
    std::vector<Key> keys;
    for (const Value key : listOf(config_["cityID"]).items())
        keys.push_back(rules::keyOf(key));
    return keys;
}

std::optional<std::string> StPart::getSelTxt(int choice) const
{
    const Value words = numbered("selTxt", choice);
    return words.isNothing() ? std::nullopt : std::optional(rt::toText(words));
}

std::string StPart::text(const Key& field) const { return rules::textOrEmpty(config_[field]); }

int StPart::integer(const Key& field) const { return rt::toInt(config_[field]); }

int StPart::target(const Key& field) const { return rt::toInt(targets(config_[field])[0]); }

Value StPart::numbered(std::string_view field, int choice) const { return config_[rt::textOf(field, choice)]; }

// A single entry may stand without its brackets.
Value StPart::listOf(const Value& field)
{
    if (field.isArray()) return field;
    return field.isNothing() || field == "" ? rt::array() : rt::array({field});
}

Value StPart::targets(const Value& field)
{
    // An empty list turns into {-1}, so target() can take entry 0 unchecked and then yields
    // END_CANCEL.
    const Value list = listOf(field);
    return list.size() ? list : rt::array({END_CANCEL});
}

// --- The story

void Story::resetStory(const Key& storyId)
{
    clear();
    id_ = storyId;
    config_ = BINstoryListMerge::getStoryListObj(storyId);
    if (config_.isNull()) UsrDtErrorMsg::reportError(NAME, "story cfg null！！！ id = " + storyId.text());
    init();
}

void Story::disposeFun()
{
    // The map is emptied before its parts go back, so parts_ never holds one that has been given
    // up.
    for (const auto& [index, part] : std::exchange(parts_, {}))
        StPart::disObject(NAME, part);
    config_ = nullptr;
    PooledView::disposeFun();
}

rt::Ref<StPart> Story::getPart(int index)
{
    const Key key = rt::textOf("s", index);
    // Index 2 asks for "s2". The test comes before parts_[index], which would otherwise add an
    // entry for a part that does not exist.
    if (!config_[key].isRecord()) return {};
    auto& part = parts_[index];
    if (!part) {
        part = StPart::getObject(NAME);
        part->resetStPart(*this, key);
    }
    return part;
}

int Story::isClickOutCancelPlay() const { return uMissionBase->isStoryForced(id_) ? 0 : 1; }

} // namespace game
