using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Dashboards;

// Puts a model's design on the face of its cluster.
public abstract partial class Cluster
{
    protected Canvas Face { get; private set; } = null!;

    /// <summary>Puts the instruments on the face, the last on top.</summary>
    protected abstract Component[] Design();

    internal static void Build<T>(SceneObject thing) where T : Cluster, new()
    {
        var cluster = thing.Add<T>();
        cluster.Face = Instruments.Face(thing);
        cluster.visuals = cluster.Face.Object;
        cluster.Face.Holds(cluster.Design());
        // Dark until somebody sits down.
        cluster.visuals.Active = false;
    }
}
