using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Round posts that come out of the clouds and carry the way, wherever no other part of it lies below.</summary>
internal sealed class Pillars(MeshBook book, List<Rib> ribs, string trim)
{
    // Deepest is where a pillar ends, just below the surface of the clouds; Room is the free way beside it, on parts of the course that lie lower.
    private const float Apart = 22, Radius = 0.85f, Deepest = -98, Room = 2.5f, RingEvery = 9;

    public void Build()
    {
        var last = new Vector3(float.MaxValue);
        foreach (var rib in ribs)
        {
            if (Vector3.Distance(rib.Place, last) < Apart || rib.Up.Y < 0.9f || !IsFree(rib)) continue;
            last = rib.Place;
            Stand(rib.At(0, -DeckMesher.Depth + 0.05f));
        }
    }

    private bool IsFree(Rib rib) => !ribs.Exists(other => other.Place.Y < rib.Place.Y - 3
        && new Vector2(other.Place.X - rib.Place.X, other.Place.Z - rib.Place.Z).Length() < other.Width / 2 + Room);

    private void Stand(Vector3 top)
    {
        var clay = new Clay().Of("Toy");
        var height = top.Y - Deepest;
        clay.Post(Paints.Cream, -Vector3.UnitY * height, Radius, height, 10);
        clay.Post(trim, new Vector3(0, -1.1f, 0), Radius * 1.2f, 1.1f, 10, Radius * 2.4f);
        for (var down = RingEvery; down < height; down += RingEvery) clay.Post(trim, new Vector3(0, -down, 0), Radius * 1.22f, 0.9f, 10);
        foreach (var (material, mesh) in clay.Parts) book.At(Sight.Building, material, top).Near.Add(mesh, Matrix4x4.CreateTranslation(top), Color.White);
        book.Boxes.Add(new MapBox("Metal", top - Vector3.UnitY * (height / 2 + 0.3f), new Vector3(Radius * 1.6f, height, Radius * 1.6f), 0));
    }
}
