// Draws the generals of a quiz, and the courtesy names among which their own are to be found.
#pragma once

#include "runtime/value/Counted.h"
#include "runtime/value/Key.h"

namespace game {

struct QuizQuestion
{
    rt::Key gid;
    std::string zi;
    std::array<std::string, 3> ziArr; // all different; his own is one of them
};

class DrugWineGenManager final : public rt::Counted
{
public:
    static DrugWineGenManager& instance() { return rt::singleton<DrugWineGenManager>(); }

    void setup(); // once

    // The first is always famous; type 0 draws the others from the qualities 3 and 4, type 1 from 2 on, any other from
    // all. None when there are too few men or names for that.
    std::vector<QuizQuestion> getRandomList(int type);

private:
    friend DrugWineGenManager& rt::singleton<DrugWineGenManager>();
    DrugWineGenManager() = default;

    struct Man
    {
        rt::Key key;
        std::string zi;
        int quality;
    };
    int countFrom(int quality) const;
    const Man& drawFrom(int quality) const;
    QuizQuestion questionAbout(const Man& man) const;

    std::vector<Man> men_; // the highest quality first, so that every range is a beginning of the list
    bool isBuilt_ = false;
};

} // namespace game
