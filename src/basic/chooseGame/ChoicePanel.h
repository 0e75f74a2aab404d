// How the questions of the start look: a title, a row of pictures of which one is marked, and two buttons, on a panel
// in the middle of the stage. All of it is made of plain files, since nothing else is loaded yet.
#pragma once

#include "runtime/display/Image.h"
#include "runtime/display/Sprite.h"

namespace game {

class ChoicePanel : public rt::Counted
{
public:
    struct Answers
    {
        rt::Handler<void(int choice)> chosen;
        rt::Handler<void()> confirmed, usual; // usual: everything as it was
    };
    ChoicePanel(std::string_view language, const Answers& answers); // "simplified" or "traditional"
    ~ChoicePanel() override;

    // Pictures by their names in the folder "start"; the words to each lie in the language's own folder.
    void ask(std::string_view title, const std::vector<std::string>& choices, int current);
    void clear(); // no question

private:
    rt::Ref<rt::Image> picture(std::string_view name) const;
    rt::Ref<rt::Image> words(std::string_view name) const { return picture(language_ + "/" + std::string(name)); }
    void addButton(std::string_view name, double offset, const rt::EventHandler& clicked); // beside the middle
    void onConfirm() { answers_.confirmed(); }
    void onUsual() { answers_.usual(); }
    void onPicture(const rt::Ref<rt::Bitmap>& bitmap);
    void mark(int choice);
    void layOut();

    const std::string language_;
    const Answers answers_;
    const rt::Ref<rt::Sprite> root_ = rt::make<rt::Sprite>(), panel_ = rt::make<rt::Sprite>(),
                              question_ = rt::make<rt::Sprite>();
    const rt::Ref<rt::Image> background_ = rt::make<rt::Image>();
    rt::Ref<rt::Image> tick_;
    std::vector<rt::Ref<rt::Image>> choices_;
    std::uint32_t loading_ = 0;
};

} // namespace game
