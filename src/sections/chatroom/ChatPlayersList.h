// With whom the player can talk in private: his recent partners, then his other friends.
#pragma once

#include "basic/component/list/ScrollItemList.h"

namespace game {

class ChatPlayersList final : public rt::Sprite
{
public:
    static constexpr auto NAME = "ChatPlayersList";
    static ChatPlayersList& instance() { return rt::singleton<ChatPlayersList>(); }

    using Chosen = rt::Handler<void(const std::string& uid)>;
    void show(double topY, double width, const Chosen& chosen); // from there down to the bottom bar
    void refreshUi();
    void stop();

private:
    void fillRow(KivChildItem& cell);
    void onRow(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);

    rt::Borrowed<ScrollItemList> list_;
    rt::Ref<rt::Node2D> prompt_;
    Chosen chosen_;
};

} // namespace game
