// A page on the canvas of an event's window. It draws itself anew at each refresh, and holds what it has put there
// until the next one:
//
//     void Prizes::compose()
//     {
//         putCard({0, 0, room().width, 200});
//         putButton(QmButtonStyle::BtnB_V2, "Prizes_take", text, foot(), rt::handler(this, &Prizes::take));
//     }
//
//     pages_.show<Prizes>(*bottomSprite(), canvas()).refresh();
#pragma once

#include "basic/component/back/Scenery.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/list/ScrollUiDisplay.h"
#include "basic/component/splitComponent/SplitStyle.h"
#include "component/Placing.h"
#include "component/base/BorrowedGroups.h"
#include "utils/Subscriptions.h"

namespace game {

class AtvPage : public rt::Sprite, protected Subscriptions
{
public:
    static constexpr auto NAME = "AtvPage";
    using Action = rt::Handler<void()>;

    void init(double width, double height) { room_ = {0, 0, width, height}; }
    void refresh(); // a list stays where he has scrolled it to
    void clear();
    virtual void close(); // for good

    const rt::Rect& room() const { return room_; }
    rt::Rect foot() const;               // where its main button stands
    rt::Rect bodyFrom(double top) const; // from there to above that button
    rt::Rect restFrom(double top) const; // or to the lower margin, where it has none

    // --- Parts
    template <class Widget>
    auto put(Widget widget, double x = 0, double y = 0)
    {
        const auto part = parts_.keep(std::move(widget), NAME);
        part->moveTo(x, y);
        (isInScroll_ ? *scroll_->itemMainSpr() : *this).addChild(part);
        return part;
    }
    template <class Widget>
    auto putInto(Widget widget, const rt::Rect& box) // in its middle
    {
        const auto part = put(std::move(widget));
        centreIn(*part, box);
        return part;
    }

    struct Writing
    {
        enum Side
        {
            left,
            middle,
            right
        } side = middle;
        int variant = 0;
        const char* style = QmTFStyle::Atv_Mainbody;
    };
    static constexpr int brown = 2, wine = 3, grey = 4; // variants of the styles on paper
    rt::Ref<QmTextfield> putLine(const std::string& text, const rt::Rect& box, const Writing& how); // shrinks to fit
    rt::Ref<QmTextfield> putLine(const std::string& text, const rt::Rect& box) { return putLine(text, box, {}); }
    void putCard(const rt::Rect& box, const rt::Key& picture = "fk_card0_1")
    {
        put(makeImage(picture, NAME, box), box.x, box.y);
    }
    void putPaintedCard(const rt::Rect& box, Scenery::Name scenery) { put(Scenery::card(scenery, box), box.x, box.y); }
    rt::Ref<rt::Node2D> putRewards(const rt::Value& list, const rt::Rect& box); // in one line, in its middle
    rt::Ref<QmButton> putButton(const rt::Key& style, std::string_view key, const std::string& text,
                                const rt::Rect& box, const Action& action);

    // --- Parts that follow each other down a column, from the top of its box. Each moves that top below itself.
    void addText(rt::Rect& column, const std::string& text, int variant = 0,
                 const char* style = QmTFStyle::Atv_Mainbody);
    void addTitle(rt::Rect& column, const std::string& text, const char* style = SplitStyle::TITLE2_STYLE);
    void addRewards(rt::Rect& column, const rt::Value& list);
    static rt::Rect cut(rt::Rect& column, double height); // room for any other

    // --- What is put between these two scrolls within the box. It begins at 0, 0.
    rt::Rect beginScroll(const rt::Rect& box);
    void endScroll(double height);

protected:
    virtual void compose() {}

private:
    rt::Rect room_;
    BorrowedGroups parts_;
    rt::Ref<ScrollUiDisplay> scroll_;
    bool isInScroll_ = false;
};

// The first page of an event: its rules, and the button that leads on.
class AtvStart : public AtvPage
{
public:
    struct Words
    {
        rt::Key title, rules, button;
        std::string buttonKey;
    };
    AtvStart(Words words, Action start) : words_(std::move(words)), start_(std::move(start)) {}

protected:
    void compose() override;
    virtual std::string rules() const;

private:
    const Words words_;
    const Action start_;
};

// Shows one page at a time. One that is asked for again stays as it is.
class AtvPages
{
public:
    ~AtvPages() { close(); }

    template <class Page, class... Args>
    Page& show(rt::Sprite& parent, const rt::Rect& box, Args&&... args)
    {
        if (Page* shown = get<Page>()) return *shown;
        close();
        page_ = rt::make<Page>(std::forward<Args>(args)...);
        page_->init(box.width, box.height);
        page_->moveTo(box.x, box.y);
        parent.addChild(page_);
        return *get<Page>();
    }
    template <class Page>
    Page* get() const // none unless it is the one that is shown
    {
        return dynamic_cast<Page*>(page_.get());
    }
    void close()
    {
        if (const auto page = std::exchange(page_, nullptr)) page->close();
    }

private:
    rt::Ref<AtvPage> page_;
};

rt::Rect shrunk(const rt::Rect& box, double margin); // on all sides

} // namespace game
