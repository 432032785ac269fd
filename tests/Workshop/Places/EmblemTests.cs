/*
 * Opens the emblem screen, hides it almost at once and shows it again, to check that pictures
 * whose loading was cut short still get their sprites.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans.Founding;

namespace Orvo.Tests.Workshop.Places;

public sealed class EmblemTests : WholeGame
{
    [Fact]
    public void A_player_who_leaves_the_emblems_at_once_finds_all_of_them_when_he_comes_back()
    {
        var screen = Kit.New<EditLogoScreen>("Emblem").Fill();
        Canvas.Create("Screen").Holds(screen);
        screen.Open(new(ScreenId.NewClanLogo, ScreenId.Main, null));
        Play(0.02);
        screen.Object.Active = false;
        Play(0.1);
        screen.Object.Active = true;
        Play(1);

        var pictures = screen.Object.GetInChildren<Image>().Where(static image => image.Object.Name == "Picture").ToArray();
        // Assert.All passes on an empty list, so this line has to come first.
        Assert.NotEmpty(pictures);
        Assert.All(pictures, static picture => Assert.NotNull(picture.Sprite));
    }
}
