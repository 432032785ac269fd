using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Photographs people close up, and ends. The picture goes to --sheet FILE.png, or to people.png; --wear Shirt/3,Pants/2 ... dresses them (the stock items
/// are worn where nothing is named), and "European/0;Asian/1" shows one after another; --views heading,height,distance,aim,lens; ... looks from other
/// sides; --poses walk@0.25,Dance_2@0.5,... moves them; --sky evening, dusk, night or studio is the light.
/// </summary>
[Scene("PeopleSheet", Furniture.None)]
public static class PeopleSheet
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = Photographer.Light;
        new SceneObject("Photographer").Add<PeoplePhotographer>();
    }

    /// <summary>Somebody who wears the named items, as "Shirt/3", and otherwise the stock ones.</summary>
    public static Skin Dress(SkinType type, IEnumerable<string> wear, bool sits = false)
    {
        var config = Assets.Load<CharacterBodyConfig>($"BodyConfigs/{type}")!;
        var skin = Template.Create<Skin>(config.ArmaturePrefab)!;
        // An item can block other slots: nothing is worn there, or the default item.
        var rules = Enumerable.Range(0, skin.SkinMeshRenderers.Count).SelectMany(slot => Item((SkinPartType)slot).blockedType).ToArray();
        for (var slot = 0; slot < skin.SkinMeshRenderers.Count; slot++)
        {
            var rule = Array.Find(rules, rule => (int)rule.blockedType == slot);
            var path = $"Visuals/{type}/{(SkinPartType)slot}/{(rule is null ? Worn((SkinPartType)slot) : null) ?? "Default"}";
            if (rule?.replaceToDefault == false || Assets.Load<CharacterCustomizationPart>(path) is not { } part) continue;
            if (sits && part.Custom is { } seated) part = seated;
            if (slot == (int)SkinPartType.Body) skin.Object.GetOrAdd<Animator>().SetFloat(CharacterAnimationController.Thickness, part.Thickness);
            var renderer = skin.SkinMeshRenderers[slot];
            (renderer.Mesh, renderer.Levels) = (part.Mesh, part.Levels);
            if (part.ChangingMesh && Worn(part.CheckedType)?.Replace('/', '_') is { } below && part.Meshes.TryGetValue(below, out var other))
                (renderer.Mesh, renderer.Levels) = (other, part.LevelsOf[other]);
            renderer.Materials = [.. part.MaterialDatas.Select(data => Paint(data, Item((SkinPartType)slot), Item(SkinPartType.Face)))];
        }
        return skin;

        string? Worn(SkinPartType slot) =>
            wear.FirstOrDefault(item => Enum.TryParse<SkinPartGroup>(item.Split('/')[0], out var group) && OrvoDatabase.Instance.PlaceOf(group) == slot);

        OrvoDatabase.CustomizationItem Item(SkinPartType slot) => Worn(slot)?.Split('/') is [var group, var id]
            ? OrvoDatabase.Instance.GetCharacterCustomizationItem(type, Enum.Parse<SkinPartGroup>(group), int.Parse(id))
                ?? OrvoDatabase.Instance.GetCharacterDefaultItem(type, slot)
            : OrvoDatabase.Instance.GetCharacterDefaultItem(type, slot);
    }

    /// <summary>Puts somebody into a moment of a movement, from 0 to 1 through it: "Dance_2@0.5"; "walk", "run" and "sprint" are movements, too.</summary>
    public static void Pose(Skin skin, SkinType type, string moment)
    {
        var animator = skin.Object.GetOrAdd<Animator>();
        animator.Plan = Assets.Load<CharacterBodyConfig>($"BodyConfigs/{type}")!.AnimatorController;
        var (state, time) = moment.Split('@') is [var name, var at] ? (name, float.Parse(at, CultureInfo.InvariantCulture)) : (moment, 0);
        if (state is "walk" or "run" or "sprint")
        {
            animator.SetFloat("Magnitude", 1);
            animator.SetFloat("Speed", state == "walk" ? 0 : 1);
            state = state == "sprint" ? "Sprint" : "Locomotion";
        }
        animator.Show(state, time);
        skin.Take(animator.State?.Holds);
        animator.Enabled = false;
    }

    // Paints an item as the catalogue sells it. Skin has the colours of the face.
    private static Material Paint(MaterialData data, OrvoDatabase.CustomizationItem item, OrvoDatabase.CustomizationItem face)
    {
        var colors = data.Type switch
        {
            OrvoDatabase.MaterialType.Skin => face.skinColors,
            OrvoDatabase.MaterialType.Opaque => item.defaultOpaqueColors,
            OrvoDatabase.MaterialType.Transparent => item.defaultTransparentColors,
            _ => [],
        };
        var material = data.Material.Copy();
        for (var i = 0; i < colors.Length; i++) material.Set($"_Color{i + 1}", colors[i]);
        return material;
    }
}

public sealed class PeoplePhotographer : Photographer
{
    protected override IEnumerator Shoot()
    {
        var (width, height) = LabOptions.Tile.Value;
        var views = (LabOptions.Views.Value ?? "0,1.2,4.2,0.9,26;40,1.2,4.2,0.9,26;90,1.2,4.2,0.9,26;180,1.2,4.2,0.9,26").Split(';')
            .Select(static view => view.Split(',').Select(static part => float.Parse(part, CultureInfo.InvariantCulture)).ToArray()).ToArray();
        var poses = LabOptions.Poses.Value.Split(',');
        Stagecraft.Floor(null, 30, Vector3.Zero);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Near = 0.05f;
        var sheet = new PictureSheet(width, height, LabOptions.Columns.Value ?? views.Length * poses.Length);
        var types = new[] { SkinType.Male, SkinType.Female }.Where(static type => (LabOptions.Type.Value ?? type) == type);
        foreach (var (type, wear) in types.SelectMany(static type => LabOptions.Wear.Value.Split(';').Select(wear => (type, wear))))
        {
            var body = PeopleSheet.Dress(type, wear.Split(','), poses[0] == "Driving");
            yield return null;
            foreach (var (view, pose) in views.SelectMany(view => poses.Select(pose => (view, pose))))
            {
                if (pose.Length > 0) PeopleSheet.Pose(body, type, pose);
                var (heading, eyeHeight, distance, aim, lens) = (view[0], view[1], view[2], view[3], view[4]);
                var (sin, cos) = MathF.SinCos(heading * Maths.ToRadians);
                camera.FieldOfView = lens;
                camera.Transform.Position = new Vector3(sin * distance, eyeHeight, cos * distance);
                camera.Transform.LookAt(new Vector3(0, aim, 0));
                // Eyes and lids move only while a camera draws them.
                for (var frame = 0; frame < 12; frame++) yield return null;
                sheet.Add(Renderer.Photograph(camera, width, height));
            }
            body.Object.Destroy();
        }
        sheet.Save(LabOptions.Sheet.Value ?? "people.png");
    }
}
