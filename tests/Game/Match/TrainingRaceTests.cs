using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Match.Bots;

namespace Orvo.Tests.Game.Match;

public sealed class TrainingRaceTests : World
{
    [Fact]
    public void Who_drives_the_training_race_sees_its_offers_for_half_a_day_beside_all_others()
    {
        var soon = DateTime.UtcNow.AddHours(1);
        Store.Main.Set(PlayfabController.PacksKey, new List<ChangeCarPackData>
        {
            new() { changeType = ChangeType.DemoRace, changeId = 1, expirationDate = soon },
            new() { changeType = ChangeType.None, changeId = 7, expirationDate = soon },
        });
        SpecialOffers.AddForRace();
        var offers = Store.Main.Get<List<ChangeCarPackData>>(PlayfabController.PacksKey)!;
        Assert.Equal([7, 1], offers.Select(static offer => offer.changeId));
        Assert.InRange(offers[1].expirationDate, DateTime.UtcNow.AddHours(11.9), DateTime.UtcNow.AddHours(12.1));
    }
}
