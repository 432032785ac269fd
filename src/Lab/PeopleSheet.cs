using Orvo.Contract;
using Orvo.Places;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Lab;

/// <summary>People from near. --sheet FILE.png saves one picture and ends; --show body, head ... chooses what it holds.</summary>
[Scene("PeopleSheet", Furniture.None)]
public static class PeopleSheet
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(static sky => sky.Look = App.Options.ContainsKey("studio") ? SkyLook.Studio : SkyLook.Day);
        new SceneObject("Photographer").Add<PeoplePhotographer>();
    }
}

public sealed class PeoplePhotographer : Photographer
{
    protected override IEnumerator Shoot()
    {
        Stagecraft.Floor(null, 30, Vector3.Zero);
        var camera = new SceneObject("Camera").Add<Camera>();
        var x = -1.5f;
        foreach (var type in new[] { SkinType.Male, SkinType.Female })
        {
            for (var side = 0; side < 2; side++, x += 1)
            {
                var body = new SceneObject("Body");
                body.Transform.Position = new Vector3(x, 0, 0);
                body.Transform.LocalAngles = new Vector3(0, 180 + side * 90, 0);
                body.Add<SkinnedRenderer>(renderer => (renderer.Mesh, renderer.Material) = (Mannequin.Make(type), new Material("Avatar/Skin").Set("_Color1", Color.Hex("#C9A58C"))));
            }
        }
        camera.FieldOfView = 30;
        camera.Transform.Position = new Vector3(0, 1.0f, -4.6f);
        yield return null;
        Pictures.Save(Renderer.Photograph(camera, 1600, 900), App.Options.GetValueOrDefault("sheet", "people.png"));
    }
}
