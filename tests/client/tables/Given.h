// A run without files, whose tables read what the test gives them.
#pragma once

#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Notice.h"
#include "utils/configure/Configures.h"

struct GivenTables : testing::Test
{
    static void given(const char* name, std::string_view json)
    {
        game::Configures::forceWriteConfig(name, rt::json::parse(json));
    }
    // As after each login, with the names of what has changed.
    static void refresh(std::initializer_list<const char*> names = {})
    {
        const rt::Value changed = rt::record();
        for (const char* name : names)
            changed.set(name, 1);
        game::Notice::dispatchEvent(game::Configures::CONFIG_REFRESH, changed);
    }
    static std::string text(const rt::Value& value) { return rt::json::write(value); }

    Folders folders;
};
