/*
 * Checks lookup in nested service containers, which goes from the inner one outwards and takes the
 * first binding that fits the type and identifier. Parents are linked, not copied, so later
 * changes outside are seen inside. ServiceLocator holds one current container for the whole
 * process, which the test sets and then resets.
 */
#include "spare/reactive/ServiceLocator.h"

#include <gtest/gtest.h>

namespace
{
struct Widget {
    int Size = 0;
};
} // namespace

TEST(ServiceContainer, InnerBindingsHideOuterOnes)
{
    // Of two bindings with the same type and identifier the later one wins, so Widget{2} replaces
    // Widget{1}.
    ServiceContainer outer = ServiceContainer::WithConfiguration(Widget{1}, std::string("outer"), Widget{2});
    ServiceContainer inner = outer.CreateNestedContainer(Widget{3});
    const ServiceContainer innermost = inner.CreateNestedContainer(1.5);
    outer.SetBinding(Widget{4}, "named");

    EXPECT_EQ(outer.Get<Widget>().Size, 2);
    EXPECT_EQ(innermost.Get<Widget>().Size, 3);
    EXPECT_EQ(innermost.Get<Widget>("named").Size, 4);
    EXPECT_EQ(innermost.Get<std::string>(), "outer");
    // Four are visible from here: the double, inner's Widget, the named Widget and the string.
    // Outer's hidden Widget does not count.
    EXPECT_EQ(innermost.ListAllBindings().size(), 4u);
    EXPECT_TRUE(inner.ClearBinding<Widget>());
    EXPECT_FALSE(inner.ClearBinding<Widget>());
    EXPECT_EQ(innermost.Get<Widget>().Size, 2);

    // The copy is cut loose from outer, so binding 5 in it leaves outer at 2.
    ServiceContainer copy = outer.CopyBindings();
    copy.SetBinding(Widget{5});
    EXPECT_EQ(outer.Get<Widget>().Size, 2);
    inner.SetParentBindings(copy);
    EXPECT_EQ(innermost.Get<Widget>().Size, 5);
    inner.SetParentBindings(outer);

    EXPECT_EQ(innermost.TryGet<Widget>("other"), nullptr);
    try {
        ServiceLocator::CurrentContainer().Get<Widget>(); // holds nothing until somebody sets it
        FAIL();
    } catch (const ServiceContainerResolutionException& missing) {
        EXPECT_STREQ(missing.what(), "Failed to locate binding of type 'Widget' with identifier ''");
        EXPECT_EQ(missing.ResolutionType, typeid(Widget));
    }
    ServiceLocator::SetCurrentServiceContainer(inner);
    EXPECT_EQ(ServiceLocator::CurrentContainer().Get<Widget>().Size, 2);
    ServiceLocator::SetCurrentServiceContainer();
    EXPECT_FALSE(ServiceLocator::CurrentContainer().TryGet<Widget>());
}
