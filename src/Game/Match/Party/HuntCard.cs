using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Party;

internal sealed class HuntCard() : ModeCard<Hunt>(GameType.Hunt)
{
    /// <summary>What <see cref="Medals.ForHunt"/> asks for gold, silver and bronze.</summary>
    private static readonly int[] KnockedGears = [20, 15, 10];

    // The icon of the settings is a gear.
    public override string Sign => Icon.Settings;
    public override bool MayHaveTeams => true;
    public override string Hint => "Hunt";
    public override Booster.BoosterType[] Pickups => [.. base.Pickups, Booster.BoosterType.Fist, Booster.BoosterType.Fist];

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "pickedGears",
        Write = null,
        Reached = static row => EndTexts.Count(row, "gears"),
        Second = "embossed",
        More = static row => EndTexts.Count(row, "knockedGears"),
        Side = static row => row.player.GetTeam() switch { RoomTeam.red => 0, RoomTeam.blue => 1, _ => null },
    };

    public override string About(PropertyTable? room) =>
        room?.Get<bool>(RoomPropsKey.COMMAND_GAME_KEY) == true ? $"{base.About(room)} {Say("aboutHuntTeams")}" : base.About(room);

    public override string Cup(PropertyTable room, Medal medal) => $"{Say("knockOut")} {KnockedGears[medal.FromGold]}";
}
