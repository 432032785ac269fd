/*
 * Dresses avatars made of stick figures and reads the result from their renderers: meshes,
 * materials and colours. Dress builds a figure from a look, Read sends properties through an
 * offline client and parses them as another player's, and Finish plays frames until a task is
 * done. The constructor registers the figure first, because every avatar here is built from it.
 * StickFigure.Wear maps a path such as Male/Body/Shirt/1 to a garment, and tests compare meshes by
 * reference to see which garment is worn.
 */
using System.Diagnostics;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.People;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Movement;
using Orvo.Online.Rooms;
using static Orvo.Game.Data.OrvoDatabase;
using static Orvo.Game.People.Movement.CharacterComponentHelper;

namespace Orvo.Tests.Game.People;

/// <summary>
/// How an avatar is dressed: by its player, by others, and by the seat that it takes. Places on the body are numbered as in SkinPartType:
/// 0 is the hair, 2 what is worn on the face, 3 the body.
/// </summary>
public sealed class LookTests : FreshGame
{
    private static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);
    private static readonly Color[] Reds = [Red, Red, Red, Red];

    public LookTests()
    {
        Loop.TakeThread();
        StickFigure.Register();
    }

    [Fact]
    public void Others_see_what_a_player_wears()
    {
        var worn = new CharacterConfig { skinType = SkinType.Female, BodyColor = [Red, Green, Blue, Red] };
        // The first three colours differ, so a list sent in the wrong order would show. The alpha
        // of 0.4 tells the transparent colours from the opaque ones, and picture 5 must travel
        // with the part.
        worn.SkinParts[3] = new SkinPart(SkinPartGroup.Shirt, 1, [Red, Green, Blue, Red], [Red.WithAlpha(0.4f), Green, Blue, Red], Reds) { TextureIndex = 5 };
        var told = new PropertyTable();
        PlayerProperties.TellAvatar(told, worn);
        var seen = Read(told);
        var shirt = seen.SkinParts[3];
        Assert.Equal((SkinType.Female, SkinPartGroup.Shirt, 1, 5), (seen.skinType, shirt.Group, shirt.PartId, shirt.TextureIndex));
        Assert.Equal((Blue, 0.4f, Green), (shirt.OpaqueColors[2], shirt.TransparentColors[0].A, seen.BodyColor[1]));
    }

    /// <summary>
    /// The cases cover a missing value, names without a usable group or number, a value of the
    /// wrong type, a skin type that does not exist and a colour list that is too short.
    /// </summary>
    [Theory]
    [InlineData("selectedCharacterParts", null)]
    [InlineData("selectedCharacterParts", new[] { "Shirt", "Nothing_1", "Shirt_-1", "Shirt_999999", "_", "Hat_x", "Default_0" })]
    [InlineData("selectedCharacterParts", 5)]
    [InlineData("selectedSkin", 77)]
    [InlineData("characterOpaqueColors", new[] { 1, 2 })]
    public void A_player_who_sends_nonsense_is_seen_in_stock_clothes(string key, object? value)
    {
        // One property is set and the others are absent, so stock clothes must also fill in for
        // what was never sent.
        var told = new PropertyTable { [key] = value };
        var seen = Read(told);
        Assert.Equal(SkinType.Male, seen.skinType);
        // Each part must still have four opaque colours, however few were sent.
        Assert.All(seen.SkinParts, static part => Assert.Equal((SkinPartGroup.Default, 4), (part.Group, part.OpaqueColors.Count)));
    }

    [Fact]
    public void Under_a_roof_tall_hair_gives_way_and_comes_back_in_its_colour()
    {
        // The flag marks hair that has to give way to the default while its wearer sits in a car.
        var afro = StickFigure.Thing(static hair => hair.NeedReplaceToDefault = true);
        StickFigure.Wear["Male/Hair/Hairstyle/0"] = afro;
        var skin = Dress(static look => look.SkinParts[0] = new SkinPart(SkinPartGroup.Hairstyle, 0, Reds, Reds, Reds));
        var head = skin.Body!.SkinMeshRenderers[0];
        skin.SetHairForState(StatesType.Driver);
        Assert.NotSame(afro.Mesh, head.Mesh);
        skin.SetHairForState(StatesType.Walker);
        Assert.Same(afro.Mesh, head.Mesh);
        // Getting the mesh back is not enough: the hair's second material must hold the look's red
        // as well.
        Assert.Equal(Red, head.Materials[1].GetColor("_Color1"));
    }

    [Fact]
    public void Hiding_a_body_part_hides_what_is_worn_on_it_and_a_print_survives_a_change_of_its_garment()
    {
        Template.Register("Hat", static hat => hat.Add<SkinnedRenderer>());
        var print = new Texture(1, 1);
        // This default hair is a prefab, the Hat template registered above, and so becomes an
        // object of its own that has to be hidden along with the hair.
        StickFigure.Wear["Male/Hair/Default"] = StickFigure.Thing(static item =>
            (item.usePrefab, item.referencePart, item.referenceSkinPart) = (true, SkinPartType.Hair, "Hat"));
        // The item worn on the hand is a decal: it has no place of its own in this test but prints
        // its texture on the body's material.
        StickFigure.Wear["Male/Hand/Default"] = StickFigure.Thing(item => (item.IsDecal, item.TargetDecalType, item.DecalMap) = (true, SkinPartType.Body, print));
        var skin = Dress();
        var hat = skin.Body!.Object.GetInChildren<SkinnedRenderer>(hidden: true).Single(static part => part.Object.Name == "Hat");
        skin.EnablePartOfSkin((int)SkinPartType.Hair, false);
        Assert.False(hat.Object.Active);

        skin.UpdateSkinPart(SkinPartType.Body, SkinPartGroup.Shirt, 1, StickFigure.Thing());
        // The new shirt comes without a print, so the one from the hand item must have been put on
        // again.
        Assert.Same(print, skin.Body.SkinMeshRenderers[3].Materials[0].GetTexture("_DecalTex"));
        // Replacing the hand item by one that is no decal must take the print off the body.
        skin.UpdateSkinPart(SkinPartType.Hand, SkinPartGroup.Default, 0, StickFigure.Thing());
        Assert.Null(skin.Body.SkinMeshRenderers[3].Materials[0].GetTexture("_DecalTex"));
    }

    [Fact]
    public void Of_two_looks_ordered_at_once_the_last_is_worn()
    {
        var shirt = StickFigure.Wear["Male/Body/Shirt/1"] = StickFigure.Thing();
        var skin = CharacterFactory.CreateFigure(new SceneObject("Place").Transform);
        var look = new CharacterConfig();
        skin.InitForced(look);
        var first = skin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        // The same look object is changed and ordered again before a frame is played, so both
        // orders are under way together.
        look.SkinParts[3] = new SkinPart { Group = SkinPartGroup.Shirt, PartId = 1 };
        skin.InitForced(look);
        var last = skin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        Finish(last);
        // The first order is also played to its end, to show that it neither puts its clothes over
        // the shirt nor leaves a second body behind.
        Finish(first);
        Assert.Same(shirt.Mesh, skin.Body!.SkinMeshRenderers[3].Mesh);
        Assert.Single(skin.Object.GetInChildren<Skin>());
    }

    [Fact]
    public void A_prize_is_shown_on_the_body_that_it_is_made_for()
    {
        var dress = StickFigure.Wear["Female/Body/Dress/2"] = StickFigure.Thing();
        StickFigure.Wear["Female/FaceAccessories/Glasses/1"] = StickFigure.Thing();
        StickFigure.Wear["Female/Face/African/1"] = StickFigure.Thing();
        var view = new SceneObject("Show").Add<CharacterView>();
        Finish(view.Spawn(new CharacterConfig()));
        // The view starts with a male figure, and the id of a female dress must change the body as
        // well as the garment.
        Finish(view.SetPartById("Female_Dress_2"));
        Assert.Equal((SkinType.Female, dress.Mesh), (view.CurrentSkinType, view.Skin!.Body!.SkinMeshRenderers[3].Mesh));
        // The ids name a default, lack a number, have a word for a number, lack the sex, pair the
        // dress with the wrong body, or give a number that does not exist. The dress must survive
        // them all.
        foreach (var wrong in new[] { "Male_Default_0", "Male_Shirt", "Male_Shirt_x", "Shirt_13", "Male_Dress_2", "Male_Shirt_9999" })
        {
            Expect($"\"{wrong}\"");
            Finish(view.SetPartById(wrong));
        }
        Assert.Same(dress.Mesh, view.Skin.Body.SkinMeshRenderers[3].Mesh);
        Finish(view.SetPartById("Female_Glasses_1"));
        Assert.NotNull(view.Skin.Body.SkinMeshRenderers[2].Mesh);
        view.SetPart(SkinPartType.FaceAccessories, SkinPartGroup.Default, 0);
        Assert.Null(view.Skin.Body.SkinMeshRenderers[2].Mesh);
        Finish(view.SetPartById("Female_African_1"));
        var skin = OrvoDatabase.Instance.GetCharacterCustomizationItem(SkinType.Female, SkinPartType.Face, SkinPartGroup.African, 1).skinColors[0];
        // A face brings its skin colour along, so the body's first material takes the first colour
        // of that face.
        Assert.Equal(skin, view.Skin.Body.SkinMeshRenderers[3].Materials[0].GetColor("_Color1"));
    }

    [Fact]
    public void Steps_that_nobody_sees_do_not_lift_the_feet_higher_and_higher()
    {
        var skin = Dress();
        skin.Object.Add<Footing>();
        var body = skin.Body!.FullBodyBipedIK;
        // The figure's soles would float a little above the ground, and only feet that stand there take steps.
        body.Pelvis.LocalPosition -= Vector3.UnitY * 0.022f;
        Play();
        var standing = body.LeftLeg.End.Position.Y;
        // About a metre in steps of ten centimetres, a frame for each. A small lift carried from
        // one frame to the next would add up to more than the centimetre allowed below.
        for (var way = 0f; way < 1; way += 0.1f)
        {
            skin.Transform.Position = Vector3.UnitZ * way;
            Play();
        }
        Assert.Equal(standing, body.LeftLeg.End.Position.Y, 0.01f);
        Assert.Equal(standing, body.RightLeg.End.Position.Y, 0.01f);
    }

    private static CharacterConfig Read(PropertyTable told)
    {
        var client = RoomClient.Current;
        client.Offline = true;
        // The properties are set on the offline client's own player, so they can be read back at
        // once without a server.
        client.LocalPlayer.SetProperties(told);
        return PublishedLook.Read(client.LocalPlayer);
    }

    private static CharacterSkin Dress(Action<CharacterConfig>? change = null)
    {
        var look = new CharacterConfig();
        // The change comes before InitForced, so the figure is dressed once, in the altered look.
        change?.Invoke(look);
        var skin = CharacterFactory.CreateFigure(new SceneObject("Place").Transform);
        skin.InitForced(look);
        Finish(skin.SetSkin(isNetwork: true, forcedSpawnArmature: false));
        return skin;
    }

    private static void Finish(Task work)
    {
        // Dressing moves forward in played frames, so the loop must call Play and not just wait.
        for (var watch = Stopwatch.StartNew(); !work.IsCompleted && watch.Elapsed.TotalMinutes < 2;)
        {
            Play();
            Thread.Sleep(1);
        }
        // This rethrows the task's own exception, so that a failure while dressing fails the test.
        work.GetAwaiter().GetResult();
    }
}
