// What nearly every file of the program uses, compiled once.
#pragma once

#include "runtime/prelude.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
