using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// People from near. --sheet FILE.png saves one picture and ends; --wear Shirt/3,Pants/Default ... dresses them (the stock items are worn where
/// nothing is named); --views heading,height,distance,aim,lens; ... looks from other sides.
/// </summary>
[Scene("PeopleSheet", Furniture.None)]
public static class PeopleSheet
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(static sky => sky.Look = App.Options.ContainsKey("studio") ? SkyLook.Studio : SkyLook.Day);
        new SceneObject("Photographer").Add<PeoplePhotographer>();
    }

    /// <summary>Somebody who wears the stock items but for those named: "Shirt/3".</summary>
    public static Skin Dress(SkinType type, params IEnumerable<string> wear)
    {
        var config = Assets.Load<CharacterBodyConfig>($"BodyConfigs/{type}")!;
        var skin = Template.Create<Skin>(config.ArmaturePrefab)!;
        for (var slot = 0; slot < skin.SkinMeshRenderers.Count; slot++)
        {
            var groups = OrvoDatabase.Instance.GetCharacterCustomizationGroups(type, (SkinPartType)slot).Select(static group => group.group + "/").ToArray();
            var item = wear.FirstOrDefault(item => groups.Any(item.StartsWith));
            var path = $"Visuals/{type}/{(SkinPartType)slot}/{item ?? "Default"}";
            if (Assets.Load<CharacterCustomizationPart>(path) is not { } part) continue;
            var renderer = skin.SkinMeshRenderers[slot];
            (renderer.Mesh, renderer.Levels, renderer.Materials) = (part.Mesh, part.Levels, [.. part.MaterialDatas.Select(Paint)]);
        }
        return skin;
    }

    private static Material Paint(MaterialData data)
    {
        string[]? colors = data.Type switch
        {
            OrvoDatabase.MaterialType.Skin => ["#CF9673", "#B55A50", "#4F7C9C", "#33221A"],
            OrvoDatabase.MaterialType.Opaque when data.Material.Name == "Hair" => ["#4A2E1E", "#7A5234", "#E0562C", "#2A2A30"],
            OrvoDatabase.MaterialType.Opaque => ["#3E6FB0", "#F0EDE6", "#E0562C", "#2A2A30"],
            _ => null,
        };
        var material = data.Material.Copy();
        for (var i = 0; i < colors?.Length; i++) material.Set($"_Color{i + 1}", Color.Hex(colors[i]));
        return material;
    }
}

public sealed class PeoplePhotographer : Photographer
{
    protected override IEnumerator Shoot()
    {
        var (width, height) = App.Options.TryGetValue("tile", out var tile) && tile.Split('x') is [var w, var h] ? (int.Parse(w), int.Parse(h)) : (480, 900);
        var views = App.Options.GetValueOrDefault("views", "0,1.2,4.2,0.9,26;40,1.2,4.2,0.9,26;90,1.2,4.2,0.9,26;180,1.2,4.2,0.9,26").Split(';')
            .Select(static view => view.Split(',').Select(static part => float.Parse(part, CultureInfo.InvariantCulture)).ToArray()).ToArray();
        Stagecraft.Floor(null, 30, Vector3.Zero);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Near = 0.05f;
        var sheet = new PictureSheet(width, height, App.Options.TryGetValue("columns", out var columns) ? int.Parse(columns) : views.Length);
        foreach (var type in new[] { SkinType.Male, SkinType.Female }.Where(static type => App.Options.GetValueOrDefault("type", type.ToString()) == type.ToString()))
        {
            var body = PeopleSheet.Dress(type, App.Options.GetValueOrDefault("wear", "").Split(','));
            yield return null;
            foreach (var view in views)
            {
                var (sin, cos) = MathF.SinCos(view[0] * Maths.ToRadians);
                camera.FieldOfView = view[4];
                camera.Transform.Position = new Vector3(sin * view[2], view[1], cos * view[2]);
                camera.Transform.LookAt(new Vector3(0, view[3], 0));
                sheet.Add(Renderer.Photograph(camera, width, height));
            }
            body.Object.Destroy();
        }
        sheet.Save(App.Options.GetValueOrDefault("sheet", "people.png"));
    }
}
