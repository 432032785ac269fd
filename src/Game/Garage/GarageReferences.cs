namespace Orvo.Game.Garage;

/// <summary>The two halls of the garage scene. One of them is open; both have their middle, where the car stands, at the same point.</summary>
public sealed class GarageReferences : Component
{
    /// <summary>Until then the player's own car has come.</summary>
    private const float QuietAfter = 2;

    private static GarageReferences? known;

    private SceneObject? showRoom;

    public static GarageReferences? Instance => known.Alive();

    /// <summary>Everything of the player's own garage but his car.</summary>
    public SceneObject Garage { get; set; } = null!;

    /// <summary>Builds the hall of cars for sale, hidden.</summary>
    public Func<SceneObject> MakeShowRoom { get; set; } = null!;

    /// <summary>Opens one hall and closes the other.</summary>
    public void Open(bool isShowRoom)
    {
        if (isShowRoom) showRoom ??= MakeShowRoom();
        // Both have a sky, and the last one shown counts.
        (isShowRoom ? Garage : showRoom)?.Active = false;
        (isShowRoom ? showRoom : Garage)?.Active = true;
    }

    protected override void OnWake() => known = this;

    // Whoever goes there need not wait for it.
    protected override void OnStart() => After(QuietAfter, () => showRoom ??= MakeShowRoom());
}
