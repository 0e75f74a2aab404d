// The screens that were asked for when they could not open. In each frame the first one opens that can.
#pragma once

#include "core/Sections.h"

#include <deque>

namespace game {

class SectionQueue
{
public:
    struct Request : rt::Counted
    {
        Request(const rt::Key& modName, const rt::Value& actPar, const rt::Key& actParentName, const Opening& how)
            : modName(modName),
              actPar(actPar),
              actParentName(actParentName),
              how(how)
        {}
        const rt::Key modName;
        const rt::Value actPar;
        const rt::Key actParentName;
        const Opening how;
    };
    using RequestRef = rt::Ref<Request>;

    void push(const RequestRef& request);
    std::vector<RequestRef> inOrder() const;                                  // the urgent ones first
    void remove(const RequestRef& request) { std::erase(waiting_, request); } // if it is still there
    bool isEmpty() const { return waiting_.empty(); }
    bool has(const rt::Key& modName) const;

    // --- Their parameters go back to the screens.
    void clear(bool keepsFilms = false);           // which tell what he has gained
    void dropResting(const rt::Key& modName = {}); // whose download has failed; of one screen, or of all

private:
    void drop(const std::function<bool(const Request&)>& isDropped);

    std::deque<RequestRef> waiting_;
};

} // namespace game
