namespace Orvo.Game.Data;

/// <summary>What the command line can ask of the game.</summary>
public static class PlayOptions
{
    /// <summary>Tools that photograph cars take several names, with commas between.</summary>
    public static readonly Option<string?> Car = new("car", "NAME", null, "drive this car; a part of its name will do", static names =>
        Array.Find(names.Split(','), static name => CarList.IdOf(name) is null) is { } unknown
            ? throw new OptionException($"There is no car \"{unknown}\". There are: {string.Join(", ", CarList.All.Select(static car => car.Name))}.")
            : names);

    public static readonly Option<string?> Game = new("game", "NAME", null, "the mini game of an event that is played alone");
    public static readonly Option<bool> WearInfo = new("wear-info", "", false, "name the garments of whoever stands in the wardrobe");
}
