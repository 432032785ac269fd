namespace Orvo.Server.Rooms;

/// <summary>A player's seat in a room. It outlasts his connection for as long as the room waits for him.</summary>
internal sealed class Member(Room room, int number, string userId, string name)
{
    public Room Room => room;
    public int Number => number;
    public string UserId => userId;
    public string Name { get; set; } = name;
    public Guest? Guest { get; set; }
    public bool IsActive => Guest is not null;

    /// <summary>When the seat of an absent player is given up, in service time.</summary>
    public double Deadline { get; set; }

    /// <summary>How many counted requests of this player's client have been taken, and the number it was last told.</summary>
    public uint Taken { get; set; }
    public uint ToldTaken { get; set; }
    public PackedTable Properties { get; } = new();
}
