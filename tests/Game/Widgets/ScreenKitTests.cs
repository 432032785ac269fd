/*
 * Checks TabSwitcher with three tabs that write each state they are told into one shared log.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

public class ScreenKitTests : FreshGame
{
    private readonly List<string> log = [];

    [Fact]
    public void Each_tab_is_told_its_state()
    {
        Button[] heads = [Kit.Button("a"), Kit.Button("b"), Kit.Button("c")];
        Canvas.Create("canvas").Holds([.. heads]);
        var tabs = new SceneObject("tabs").Add<TabSwitcher>(made =>
            made.Tabs = [.. heads.Select(head => head.Object.Add<Tab>(tab => (tab.Button, tab.Log) = (head, log)))]);
        Play();
        tabs.Tabs[2].Button.Click();
        // One click tells all three tabs in their order. The log has just three entries, so the
        // start told them nothing.
        Assert.Equal((2, "off off on"), (tabs.ActiveTabIndex, string.Join(' ', log)));
        // Valid indices run from 0 to 2. A refused index must leave the active tab as it was.
        Assert.Throws<ArgumentOutOfRangeException>(() => tabs.ActiveTabIndex = 3);
        Assert.Equal(2, tabs.ActiveTabIndex);
    }

    private sealed class Tab : BaseTab
    {
        public List<string> Log { get; set; } = [];
        protected override void OnStateChanged(bool state) => Log.Add(state ? "on" : "off");
    }
}
