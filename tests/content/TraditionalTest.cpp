#include "content/make/Traditional.h"
#include "content/features/cast.h"

#include <gtest/gtest.h>

TEST(Traditional, ANameIsWrittenTheSameInPartsAndWhole)
{
    for (const content::General& one : content::cast()) {
        const std::string family(one.xing), given(one.ming);
        EXPECT_EQ(content::inTraditional(family + given),
                  content::inTraditional(family) + content::inTraditional(given));
    }
}
