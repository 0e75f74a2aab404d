// Passwords, login tokens and the device key that outlive a run, encrypted on the disk: readable only with a random key
// that is kept in a file of its own, and only on this machine. Without it they were lost, so there is a copy. Where
// that cannot be had, secrets live until the end of the run; they are never stored in the clear.
#pragma once

#include "runtime/io/File.h"

namespace rt {

class SecretStore
{
public:
    static SecretStore& instance();
    SecretStore(File secrets, File key, std::string_view machine);

    bool isLasting() const { return !key_.empty(); }
    bool wasDamaged() const { return wasDamaged_; }
    std::vector<std::string> names() const;
    std::optional<std::string> get(std::string_view name) const;
    void set(std::string_view name, std::string_view secret);
    void remove(std::string_view name);

private:
    void load();
    void save();

    File file_;
    Bytes key_; // empty: nothing is stored
    bool wasDamaged_ = false;
    std::map<std::string, std::string, std::less<>> secrets_;
};

} // namespace rt
