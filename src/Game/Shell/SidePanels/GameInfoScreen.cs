using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>About the game: answers to common questions, what medals bring, and films where there are some.</summary>
[OnScreens(ScreenId.GameInfo, ScreenId.Videos)]
public sealed class GameInfoScreen : Component, IScreenPart
{
    private const float TabsHeight = 110;
    private const int VideosTab = 2;

    private ToggleGroup tabs = null!;

    public void Open(ScreenVisit visit) => tabs.Value = visit.Screen == ScreenId.Videos && VideoList.IsOffered ? VideosTab : 0;

    protected override void OnWake()
    {
        List<(string Title, Component Page)> pages =
        [
            ("questions", CustomerSupportMenu.Make()),
            ("infoGameTitle", Area(name: "medals").Fill().Holds(InfoGamePanel.Make())),
        ];
        if (VideoList.IsOffered) pages.Add(("screenVideos", YoutubePanel.Make()));
        tabs = Tabs([.. pages.Select(static page => page.Title)]).Switches([.. pages.Select(static page => page.Page)]);
        foreach (var tab in tabs.Object.GetInChildren<Toggle>(hidden: true)) tab.Says(tab.Object.Name);
        this.Holds(
            Row(0, (24, 4), name: "Choice").OnPanel().Pin(Place.Top).Holds(tabs),
            Area(name: "Pages").Fill(0, TabsHeight).Holds([.. pages.Select(static page => page.Page)]));
    }
}
