// Services of the device beside its window. What a desktop has none of answers so, which the game knows how to take.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Event.h"

namespace rt {

class Bitmap;

// A part of the program that only some devices have: sign-in of a shop, vibration, memory and network facts.
class Extension : public Counted, public EventDispatcher
{
public:
    static const Key status; // data {code, level, ...}

    virtual Value call(const Key& name, const Arguments& arguments) = 0; // raises an Error with a text
    virtual Value constant(const Key&) const { return {}; }
    virtual void dispose() {}
};

enum class PictureSource
{
    library, // a phone's photos, a desktop's files
    camera
};

struct ChosenPicture
{
    enum Outcome
    {
        chosen,
        cancelled,
        refused, // the player has given no leave to look at his pictures
        unavailable,
        failed
    };
    Outcome outcome = cancelled;
    Bytes file = {}; // as it is, and so perhaps no picture at all
};

class Device
{
public:
    static Device& instance();
    static void use(Device& device); // for tests, before anybody asks; it lives as long as the program
    virtual ~Device() = default;

    virtual Ref<Extension> findExtension(std::string_view name); // by its id, or by the name of a class in it

    virtual void setIdleMode(std::string_view mode); // "keepAwake" or "normal"

    virtual void copy(std::string_view text); // to the clipboard
    virtual std::string paste() const;

    // In the system's browser. False for anything but http and https.
    bool openAddress(std::string_view address);

    // By itself, without a shell; it outlives this program. False when it cannot be started.
    virtual bool startProgram(const std::string& file, const std::vector<std::string>& arguments);

    // For leave to store files outside of the program's own folders. A desktop needs none, and answers at once.
    virtual void askToStore(const Handler<void(bool isGranted)>& answer) { answer(true); }

    // Lets the player choose or take a picture, while the frames go on. The answer comes once, in a later turn, unless
    // it is stopped or another one is asked for.
    virtual bool hasPictures(PictureSource source = PictureSource::library) const;
    void choosePicture(PictureSource source, const std::string& title,
                       const Handler<void(const ChosenPicture&)>& answer);
    void stopChoosingPicture();

    virtual bool savePicture(const Bitmap& bitmap); // into a phone's photo roll; a desktop has none

protected:
    using Chosen = std::function<void(ChosenPicture)>; // may be called from any thread
    virtual void openPicker(PictureSource source, const std::string& title, Chosen chosen);
    virtual bool openInBrowser(const std::string& address);

private:
    Handler<void(const ChosenPicture&)> pictureAnswer_;
    int pictureRequests_ = 0;
};

// Touches nothing outside the program and remembers what it was asked.
class ScriptedDevice final : public Device
{
public:
    Ref<Extension> findExtension(std::string_view name) override;
    void setIdleMode(std::string_view mode) override { idleMode = mode; }
    void copy(std::string_view text) override { clipboard = text; }
    std::string paste() const override { return clipboard; }
    void askToStore(const Handler<void(bool)>& answer) override { answer(grantsStoring); }
    bool hasPictures(PictureSource) const override { return hasPicker; }

    std::map<std::string, Ref<Extension>, std::less<>> extensions;
    std::string idleMode = "normal", clipboard;
    std::vector<std::string> openedAddresses;
    bool grantsStoring = true, hasPicker = true;
    ChosenPicture picture;              // what the player answers
    std::vector<PictureSource> pickers; // that were opened

protected:
    void openPicker(PictureSource source, const std::string& title, Chosen chosen) override;
    bool openInBrowser(const std::string& address) override;
};

} // namespace rt
