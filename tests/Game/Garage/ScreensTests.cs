using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;

namespace Orvo.Tests.Game.Garage;

public sealed class ScreensTests : World
{
    private readonly UiController screens;

    public ScreensTests()
    {
        LocalizationService.Instance.Localization = "English";
        CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = "TOKARI_SARN" };
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        screens = UiController.Create();
        Play();
    }

    [Fact]
    public void Every_screen_opens_with_its_title()
    {
        var texts = LocalizationService.Instance;
        Assert.All(GarageScreen.All.Values, screen =>
        {
            screens.SwitchScreen(screen.Id);
            Play(2);
            Assert.Equal((screen.Id, true), (screens.currentScreenID, texts.HasKey(screen.Title)));
        });
    }
}
