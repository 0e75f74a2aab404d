// The base of an event's window that shows pages, follows the player's record of the event and sends through its
// mission.
#pragma once

#include "basic/language/Say.h"
#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "core/AtvModWinBase.h"
#include "sections/atvList/AtvPage.h"

namespace game {

template <class Base = AtvModWinBase>
class QuestWin : public Base
{
public:
    rt::Value config() const { return this->getAtvConfig(); }
    rt::Value atvUserData() const { return UAtvList::instance().getUsrAtvObj(this->name()); }
    virtual rt::Key missId() const { return missId_; } // of its last opening, also when it is closed

    // The sign of an empty list, over a part of the canvas.
    void setNull(double x, double y, double w, double h)
    {
        this->setNullSign(0, {canvas().x + x, canvas().y + y, w, h});
    }
    void unSetNull() { this->unsetNullSign(); }

    bool reset(const rt::Value& actPar) override
    {
        missId_ = rules::keyOf(actPar["missId"]);
        return Base::reset(actPar);
    }

protected:
    using Base::Base;

    rt::Rect canvas() const { return {this->stX(), this->stY(), this->canvasWidth(), this->canvasHeight()}; }
    template <class Page, class... Args>
    Page& showPage(Args&&... args)
    {
        return pages.template show<Page>(*this->bottomSprite(), canvas(), std::forward<Args>(args)...);
    }
    void note(const rt::Key& key, const rt::Value& value) const // for its next start with the same parameter
    {
        if (this->sectionSwitch().isRecord()) this->sectionSwitch().set(key, value);
    }

    void send(const rt::Value& request) const { DoAtvAction::dispatchCommand(this->name(), request, missId()); }
    // With the one record that all its requests share: what an earlier one has set travels along.
    void send(const rt::Key& actionKey, int action, const rt::Value& fields = {}) const
    {
        paramObj.set(actionKey, action);
        for (const auto& [key, value] : fields.entries())
            paramObj.set(key, value);
        send(paramObj);
    }
    virtual void onAnswer(const rt::Value& /*data*/) {}
    bool isAboutMe(const DataChange& change) const { return change.value["atvList"].has(this->name()); }

    void initEvtFun() override
    {
        Base::initEvtFun();
        this->listen("atvlistdispatchevt", rt::handler(this, &QuestWin::onNotice));
    }
    void disposeUiFun() override
    {
        pages.close();
        Base::disposeUiFun();
    }

    AtvPages pages;
    rt::Value paramObj = rt::record({{"type", 0}});

private:
    void onNotice(const rt::Key&, const rt::Value& answer)
    {
        if (answer["atvId"] == this->name().text()) onAnswer(answer["data"]);
    }

    rt::Key missId_;
};

} // namespace game
