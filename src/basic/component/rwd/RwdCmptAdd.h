// What goes into a piece of work: a row of small icons, and behind them a slot by which the player adds to them.
//
//     const auto row = keep(RwdCmptAdd::borrow());
//     row->callBackFun = rt::handler(this, &Forge::showDetail);
//     row->resetIconList(list, rt::handler(this, &Forge::choose), list.size() + 1);
//
// Scripts tap "RwdCmptAdd::icon0" and "RwdCmptAdd::addIcon".
#pragma once

#include "basic/component/icon/ObjIcon.h"

namespace game {

class RwdCmptAdd final : public PooledDisplay<RwdCmptAdd>
{
public:
    static constexpr auto NAME = "RwdCmptAdd";
    using Add = rt::Handler<void()>;

    rt::Handler<void(const rt::Value& record)> callBackFun; // for a tap on one of the list

    // Records of GRwdCost, and the add slot if there are fewer of them than slots. What he lacks gets the alpha.
    void resetIconList(const rt::Value& records, const Add& add = {}, int slots = 0, double lackAlpha = 1);
    void insertAdd(const rt::Value& choice,
                   const Add& add);                // an add slot that shows what it has been given, if anything
    void resetAddIcon(const std::string& picture); // what kind of thing the add slot waits for

    double realWidth() const { return width(); }
    double width() const override;
    double height() const override;

protected:
    void disposeUiFun() override;

private:
    ObjIcon& append(const rt::Value& record, const rt::Key& key, const Add& tapped);

    std::vector<rt::Borrowed<ObjIcon>> icons_;
};

using RwdCmptAddList = RwdCmptAdd;

} // namespace game
