using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Promotion;

/// <summary>Tells of another game by the makers of this one. A test decides which picture of it the player sees.</summary>
public sealed class VelmoraBanner : Component
{
    private const string AB_TEST_ART = "VelmoraBannerArt";
    private const int ARTS_COUNT = 5;
    private const float SecondsToLeave = 1.5f;

    private string link = "";
    private Action close = null!;

    public static VelmoraBanner Make(string link, Action close)
    {
        var made = New<VelmoraBanner>("VelmoraBanner").Fill();
        (made.link, made.close) = (link, close);
        return made.On(Theme.Ink.WithAlpha(0.72f), catches: true).Holds(
            CardButton(() => made.Follow("Banner Place"), "bannerPlace", padding: 0).Size(1280, 720).Pin(Place.Middle).Holds(
                Picture(Assets.Load<Sprite>($"VelmoraArts/{ArtOf(ABTestManager.Now.GetABTestStatus(AB_TEST_ART))}"), name: "art").Fill(),
                Column(8, across: Align.Start).Pin(Place.BottomLeft, 56, 48).Holds(
                    Title("VELMORA", Theme.Big, name: "name").Shadowed(),
                    Text(size: Theme.Caption).Wrapped().Shadowed().Says("velmoraText").Width(780)),
                MainButton("", () => made.Follow("Download Button"), "download").Says("velmoraOpen").Pin(Place.BottomRight, -56, 48)),
            IconButton(Icon.Close, close, "closeBanner").AsBack().Pin(Place.TopRight, -48, -48));
    }

    /// <summary>The number of the picture for a group of the test. Players outside the test see the first one.</summary>
    public static int ArtOf(int group) => Math.Clamp(group + 1, 1, ARTS_COUNT);

    private void Follow(string source)
    {
        App.OpenPage(link);
        After(SecondsToLeave, close);
        PlayfabController.ReportAppMetricaEvent("VelmoraOpenBannerLink", "source", source);
    }
}
