using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Places;
using Orvo.Workshop.Carmaking;

namespace Orvo.Lab;

/// <summary>
/// Saves the little pictures by which the tuning sells its parts, one sheet for each car with a row for each place of it, and ends. The sheets go to
/// --sheet FOLDER, or to the current one; --car NAME,NAME chooses some cars, --parts bSide,splr some places.
/// </summary>
[Scene("PartCards", Furniture.None)]
public static class PartCards
{
    public static void Build() => new SceneObject("Photographer").Add<PartCardPhotographer>();
}

/// <summary>Asks for one card after the other, as the garage does.</summary>
public sealed class PartCardPhotographer : Photographer
{
    // Accessories are no parts of the body.
    private static readonly PartPlace[] Places = [.. PartPlace.All.Where(static place => place.Type != TunningType.acsry)];

    protected override IEnumerator Shoot()
    {
        foreach (var id in Models)
        {
            PictureSheet? sheet = null;
            var config = CarWorkshop.Config(id)!;
            var most = Places.Max(place => config.CountAt(place.Point));
            foreach (var place in Places)
            {
                if (!IsChosen(place.Type)) continue;
                for (var part = 0; part < most; part++)
                {
                    // Where a place has fewer parts, the last one is shown again. The 0 in the name is the parts' group.
                    var taking = Assets.LoadAsync<Sprite>($"renderingsForParts/{id}.{place.Type}.0.{Math.Min(part, config.CountAt(place.Point) - 1)}");
                    yield return taking;
                    var card = taking.Result!.Texture;
                    sheet ??= new PictureSheet(card.Width, card.Height, most);
                    sheet.Add(card);
                }
            }
            sheet?.Save(Path.Combine(LabOptions.Sheet.Value ?? ".", id + ".png"));
        }
    }
}
