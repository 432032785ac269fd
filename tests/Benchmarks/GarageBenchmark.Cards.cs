/*
 * Measures a card list with a full inventory: what opening its screen costs up to the next
 * picture, then the average frame while it scrolls. Frame draws to the window, so Run has to open
 * that first.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Details;

namespace Orvo.Tests.Benchmarks;

internal sealed partial class GarageBenchmark
{
    /// <summary>A frame of the interface while a player who has collected 500 cards for one place scrolls through them.</summary>
    private void MeasureCards(Action<string, double> print)
    {
        const int Cards = 500, Frames = 100;
        Loop.Reset();
        Loop.TakeThread();
        CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = Car };
        for (var i = 0; i < Cards; i++)
            Inventory.Now.Cards[$"{i}"] = new ItemSettings(
                "Camshaft", $"{i}", Car, "", CarDetailClass.Camshaft, DetailPerk.None, i % 4, 9, 9, 9, 9, condition: 100, repairs: false, default, 1);
        UiController.Create();
        for (var i = 0; i < 5; i++) Frame();
        print("cards.open.ms", Cost(() =>
        {
            UiController.instance!.SwitchScreen(ScreenId.DetailCards);
            Frame();
        }));
        var list = Scenes.First<ItemsMenu>()!.Object.FirstInChildren<Scroll>()!;
        // Plays the frames after the opening unmeasured, to keep them out of the scrolling
        // average.
        for (var i = 0; i < 20; i++) Frame();
        // Each frame adds 40 to the offset, 4000 over the loop, and the total is divided by the
        // 100 frames.
        print("cards.ms", Cost(() =>
        {
            for (var i = 0; i < Frames; i++)
            {
                list.Offset += new Vector2(0, 40);
                Frame();
            }
        }) / Frames);
    }
}
