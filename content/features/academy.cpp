// The academy of women: what is taught there and at what price, and its garden.
#include "content/art/Airs.h"
#include "content/art/Emblems.h"
#include "content/art/Landscape.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/features/skills.h"
#include "content/make/Feature.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

constexpr int hours = 4, firstPrice = 5000, goldAgain = 60;

// Nobody is taught what the other kind fights with.
bool suits(const Skill& skill, bool isScholar)
{
    return skill.isPassive() ? skill.deeds[0].name != (isScholar ? "bnsStr" : "bnsAts") : skill.isByWit() == isScholar;
}

Value settings()
{
    const Value skills = rt::array();
    for (const bool isScholar : {false, true}) {
        skills.push(rt::array({rt::array(), rt::array()}));
        for (const Skill& skill : allSkills())
            if (skill.more.source == Skill::academy && suits(skill, isScholar))
                skills[int(isScholar)][int(skill.isPassive())].push(skill.id);
    }
    const Value own = rt::record({{"backUrl", "res/textures/atvBack/nvguanxueyuan.atf"},
                                  {"isLeft", 1},
                                  {"studySeconds", hours * 3600},
                                  {"learnCost", firstPrice},
                                  {"relearnCostYB", goldAgain},
                                  {"skills", skills}});
    return rt::record({{"atvList", rt::record({{"nvguanxueyuan", own}})}});
}

Value questions()
{
    const Value all = rt::record();
    for (const auto& [key, kind] : {std::pair{"ZhuDong", "主动"}, {"BeiDong", "被动"}}) {
        const std::string again = rt::textOf("，用", hours, "小时改学一项", kind, "技能？她先前在此所学将被忘却。");
        all.set(rt::textOf("femaleLearnSkill_sureToLearn", key),
                rt::textOf("束脩▽", firstPrice, "，用", hours, "小时研习一项", kind, "技能？"));
        all.set(rt::textOf("femaleLearnSkill_sureToRelearn", key), "用去忘机书一卷" + again);
        all.set(rt::textOf("femaleLearnSkill_sureToRelearn", key, 1), rt::textOf("花费¤", goldAgain, again));
    }
    return all;
}

void garden(Canvas& canvas)
{
    sky(canvas, {640, 200}, 480);
    veil(canvas, canvas.box(), dye::rose.faded(0.3), dye::jade.faded(0.2));
    range(canvas, {.room = {-60, 130, 1080, 350}, .haze = 0.6});
    ripples(canvas, {0, 500, 960, 100}, 40);
    pine(canvas, {500, 580}, 250, -0.15);
    tower(canvas, {.foot = {700, 590}, .width = 340, .storeys = 2, .tiles = dye::teal});
    peachBough(canvas, {{990, 180}, {890, 215}, {790, 205}, {680, 250}}, 18);
}

void desk(Canvas& canvas)
{
    halo(canvas, {240, 100}, 100, palette::gold.faded(0.5));
    Ink::fit(canvas, {20, 40, 130, 140}, 2, &emblems::silkFan);
    Ink::fit(canvas, {160, 14, 160, 172}, 2, [](Ink& ink) { things::book(ink, 3, "学"); });
    Ink::fit(canvas, {330, 40, 130, 140}, 2, &emblems::goBoard);
}

std::vector<Picture> pictures()
{
    return {{"textures/atvBack/nvguanxueyuan.atf", 960, 606, &garden, {.painting = true}},
            {"nvguan_desk", 480, 200, &desk}};
}

} // namespace

extern const Feature academy;
const Feature academy{
    .name = "academy", .tables = {{"basicPub", &settings}, {"language", &questions}}, .pictures = &pictures};

} // namespace content
