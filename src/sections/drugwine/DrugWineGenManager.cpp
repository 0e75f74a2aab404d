#include "sections/drugwine/DrugWineGenManager.h"

#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/rules/Workshops.h"
#include "runtime/value/Random.h"

namespace game {

namespace {

constexpr int famous = 3, best = 4, shuffles = 20;

} // namespace

void DrugWineGenManager::setup()
{
    if (std::exchange(isBuilt_, true)) return;
    for (const auto& [id, place] : BINgenCon::getKeysObj().entries()) {
        const auto field = [&](const char* name) { return BINgenCon::getKeyByNode(id, name); };
        const Man man{id, rules::textOrEmpty(field("zi")), rt::toInt(field("quality"))};
        if (!ConGenBase::instance().isCustGenId(id.text()) && field("sex") == 0 && !man.zi.empty() &&
            man.quality <= best)
            men_.push_back(man);
    }
    std::ranges::stable_sort(men_, std::greater{}, &Man::quality);
}

std::vector<QuizQuestion> DrugWineGenManager::getRandomList(int type)
{
    setup();
    const int lowest = type == 0 ? famous : type == 1 ? famous - 1 : 0;
    std::set<std::string> names;
    for (const Man& man : men_)
        names.insert(man.zi);
    if (!countFrom(famous) || countFrom(lowest) < rules::quizQuestions || names.size() < QuizQuestion{}.ziArr.size())
        return {};

    std::vector<QuizQuestion> questions;
    while (int(questions.size()) < rules::quizQuestions) {
        const Man& man = drawFrom(questions.empty() ? famous : lowest);
        if (!std::ranges::count(questions, man.key, &QuizQuestion::gid)) questions.push_back(questionAbout(man));
    }
    return questions;
}

int DrugWineGenManager::countFrom(int quality) const
{
    return int(std::ranges::count_if(men_, [&](const Man& man) { return man.quality >= quality; }));
}

const DrugWineGenManager::Man& DrugWineGenManager::drawFrom(int quality) const
{
    return men_[std::size_t(rt::randomIndex(countFrom(quality)))];
}

QuizQuestion DrugWineGenManager::questionAbout(const Man& man) const
{
    QuizQuestion question{man.key, man.zi, {man.zi}};
    auto& options = question.ziArr;
    for (std::size_t filled = 1; filled < options.size();)
        if (const std::string& zi = drawFrom(0).zi; !std::ranges::count(options, zi)) options[filled++] = zi;

    const auto any = [&]() -> std::string& { return options[std::size_t(rt::randomIndex(int(options.size())))]; };
    for (int i = 0; i < shuffles; ++i) {
        std::string& one = any();
        one.swap(any());
    }
    return question;
}

} // namespace game
