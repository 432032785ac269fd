using Orvo.Engine.Graphics;
using Orvo.Game.Car.Looks;
using Orvo.Places;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

public sealed class TitleTests : WholeGame
{
    [Fact]
    public void The_first_picture_shows_the_player_s_car()
    {
        // A computer that has yet to make the car may take longer than the picture waits.
        CarWorkshop.Prepare(CarLook.Last);
        var road = StartMainMenu.Road();

        Loop.Advance(1 / 60.0);

        var car = road.FirstInChildren<CarSkin>();
        Assert.True(car is { Transform.Position.Y: >= 0 }, "The road is empty.");
        Assert.Contains(car.Object.GetInChildren<MeshRenderer>(), static part => part.Enabled);
    }
}
