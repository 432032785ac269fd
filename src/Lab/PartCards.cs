using Orvo.Game.Data;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// The little pictures by which the tuning sells its parts, a row for each place of the car. --sheet FOLDER saves them there and ends; --car NAME,NAME
/// chooses some cars, --parts bSide,splr some places.
/// </summary>
[Scene("PartCards", Furniture.None)]
public static class PartCards
{
    public static void Build() => new SceneObject("Photographer").Add<PartCardPhotographer>();
}

/// <summary>Asks for one card after the other, as the garage does.</summary>
public sealed class PartCardPhotographer : Photographer
{
    private const int Most = 5;

    private static readonly (TunningType Kind, int Count)[] Places =
    [
        (TunningType.bFront, 4), (TunningType.bBack, 4), (TunningType.bHood, 4), (TunningType.bSide, 4), (TunningType.splr, 5), (TunningType.bKit, 3),
        (TunningType.fWing, 3), (TunningType.rWing, 3), (TunningType.roof, 3), (TunningType.hLights, 3), (TunningType.rLights, 3), (TunningType.mirrors, 3),
    ];

    protected override IEnumerator Shoot()
    {
        foreach (var id in Models)
        {
            PictureSheet? sheet = null;
            foreach (var (kind, count) in Places)
            {
                if (LabOptions.Parts.Value is not "0" and var chosen && !chosen.Split(',').Contains(kind.ToString())) continue;
                for (var part = 0; part < Most; part++)
                {
                    // Where a place has fewer, its last one stands once more.
                    var taking = Assets.LoadAsync<Sprite>($"renderingsForParts/{id}.{kind}.0.{Math.Min(part, count - 1)}");
                    yield return taking;
                    var card = taking.Result!.Texture;
                    sheet ??= new PictureSheet(card.Width, card.Height, Most);
                    sheet.Add(card);
                }
            }
            sheet?.Save(Path.Combine(LabOptions.Sheet.Value ?? ".", id + ".png"));
        }
    }
}
