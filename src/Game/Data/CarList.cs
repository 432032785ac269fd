using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>A car as it stands in content/cars/list.json.</summary>
/// <param name="Era">The year from which its design is.</param>
/// <param name="Class">From D, the slowest, up to A and S.</param>
/// <param name="Size">0 small, 1 medium, 2 large.</param>
public sealed record CarEntry(string Id, string Make, string Name, string Kind, int Era, string Class, string Drive, int Size);

/// <summary>The game's cars, cheapest first.</summary>
public static class CarList
{
    public static IReadOnlyList<CarEntry> All { get; } = DataFile.Read<CarEntry[]>("cars/list.json");

    /// <summary>The first id of a car that contains this text; null when none does.</summary>
    public static string? IdOf(string name) => All.FirstOrDefault(car => car.Id.Contains(name, StringComparison.OrdinalIgnoreCase))?.Id;

    public static CarEntry? Find(string id) => All.FirstOrDefault(car => car.Id == id);

    /// <summary>Which wheels drive a new car of this model.</summary>
    public static WheelType DriveOf(string id) => Find(id) is { } entry ? Enum.Parse<WheelType>(entry.Drive) : WheelType.RWD;
}
