namespace Orvo.Engine.Graphics;

/// <summary>Lets an object vanish from sight with all that hangs below it; only its shadow is left.</summary>
public sealed class Fading(SceneObject thing)
{
    private readonly List<MeshRenderer> faded = [];

    /// <summary>From 0 to 1: how much of it is there for the eye.</summary>
    public float Presence
    {
        get;
        set
        {
            if (value >= 1 && field >= 1) return;
            field = value;
            // Parts may have been added, and passengers may have got out: what no longer hangs below the object is shown again.
            foreach (var part in faded) part.Presence = 1;
            faded.Clear();
            if (value < 1) thing.GetInChildren(faded, hidden: true);
            foreach (var part in faded) part.Presence = value;
        }
    } = 1;
}
