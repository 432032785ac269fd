using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Bots;

internal sealed class TrainingCard() : ModeCard<TrainingRace>(GameType.TrainingRace)
{
    // Newcomers are led into it from the garage, each alone, so no list of modes offers it.
    public override bool IsOffered => false;
    public override bool LendsCars => true;
    public override bool OnRoute => true;
    public override bool LeadsWay => true;
    public override bool CountsAsRace => false;
    public override bool SwitchesTraction => false;

    internal override IEnumerable<CarOrder> CarsOf(Room room) => OrvoSettings.Instance.configuringBots.Select(static (_, bot) => CarOrder.OfBot(bot));
}
