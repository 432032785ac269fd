/*
 * Runs the character shop against a real server, from trying a part on to paying for it and
 * reading it back. SetPartSkin changes the look in the shop, and ApplyCustomization on a behavior
 * buys what is missing and saves it to Wardrobe.Now. Tests therefore compare three states: the
 * shop's look, the saved look and what the server holds. Each test signs in first and opens its
 * own shop through Enter.
 */
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Fitting;
using Orvo.Tests.Game.Account;
using static Orvo.Game.Data.OrvoDatabase;
using PaintType = Orvo.Game.Data.OrvoDatabase.PaintType;

namespace Orvo.Tests.Game.People;

/// <summary>Trying on, buying and keeping, with the real server.</summary>
public sealed class FittingTests : SignInWorld
{
    private const int Body = (int)SkinPartType.Body;
    private static readonly Color Blue = new(0, 0, 1);

    public FittingTests()
    {
        StickFigure.Register();
        foreach (var item in new[] { "Body/Outwear/1", "Hair/Helmet/0", "Hair/Helmet/1", "Face/European/0", "Body/Shirt/8", "Pants/Pants/0", "Shoes/Sneakers/0" })
            StickFigure.Wear["Male/" + item] = StickFigure.Thing();
        SignIn();
    }

    [Fact]
    public void A_jacket_that_is_bought_in_another_colour_is_still_worn_the_next_time()
    {
        var shop = Enter();
        var silver = Purse.Now.Silver;
        Answered(Done(shop.SetPartSkin(SkinPartType.Body, SkinPartGroup.Outwear, 1)));
        shop.ChangePartColor(SkinPartType.Body, PaintType.RedChannel, Blue, MaterialType.Opaque);
        // Trying on and dyeing have changed the shop's look alone; the saved look still has the
        // shirt.
        Assert.Equal(SkinPartGroup.Shirt, Wardrobe.Now.Looks!.Configs[0].SkinParts[Body].Group);
        Assert.True(Answered(new SkinPartCustomizationBehavior(shop, SkinPartType.Body).ApplyCustomization()));
        // The price of this jacket; its colour costs nothing more.
        Assert.Equal(7500, silver - Purse.Now.Silver);

        // As at the next start.
        Wardrobe.Now.Fill(new CharacterData(Answered(ServerApi.Character.GetCustomizationPlayerData()).Data));
        // The wardrobe has just been refilled from the server's answer, so this look shows what
        // was stored there and not what the shop remembered. Blue went into the red channel, which
        // is the first of the opaque colours.
        var worn = Wardrobe.Now.Looks.Configs[0].SkinParts[Body];
        Assert.Equal((SkinPartGroup.Outwear, 1, Blue), (worn.Group, worn.PartId, worn.OpaqueColors[0]));
    }

    [Fact]
    public void Fabric_dye_is_for_cloth_and_not_for_skin()
    {
        var shop = Enter();
        Identity.Now.TutorialStep = PlayfabController.Settled;
        Answered(Done(shop.SetPartSkin(SkinPartType.Body, SkinPartGroup.Outwear, 1)));
        Answered(Done(shop.SetPartSkin(SkinPartType.Face, SkinPartGroup.European, 0)));
        // The same player lacks the same tools in both cases, so the part alone decides: the
        // jacket asks for WearPaint, the face for nothing.
        Assert.Equal(GarageExtension.WearPaint, new SkinPartCustomizationBehavior(shop, SkinPartType.Body).MissingTool);
        Assert.Null(new SkinPartCustomizationBehavior(shop, SkinPartType.Face).MissingTool);
    }

    [Fact]
    public void A_jacket_whose_purchase_was_never_confirmed_is_in_the_wardrobe_after_the_next_try_is_refused()
    {
        var shop = Enter();
        // The purchase goes straight to the server, past the shop, which is why the shop does not
        // know of it on the next line.
        Answered(ServerApi.Character.BuyCustomizationItems(SkinType.Male, [$"{SkinPartGroup.Outwear}_1"]));
        Assert.False(shop.Owns(SkinPartGroup.Outwear, 1));
        var preset = new PresetCustomizationBehavior(shop);
        Answered(Done(shop.SetPartSkin(SkinPartType.Body, SkinPartGroup.Outwear, 1)));
        // The server refuses to sell the jacket twice, and that refusal makes the shop learn what
        // is owned. The price list is then empty, and the same call succeeds the second time
        // without a purchase.
        Assert.False(Answered(preset.ApplyCustomization()));
        Assert.Empty(preset.GetCurrentPrices());
        Assert.True(Answered(preset.ApplyCustomization()));
        Assert.Equal(SkinPartGroup.Outwear, Wardrobe.Now.Looks!.Configs[0].SkinParts[Body].Group);
    }

    [Fact]
    public void What_the_player_cannot_afford_is_only_tried_on()
    {
        var shop = Enter();
        Answered(Done(shop.SetPartSkin(SkinPartType.Hair, SkinPartGroup.Helmet, 0)));
        Assert.False(Answered(new SkinPartCustomizationBehavior(shop, SkinPartType.Hair).ApplyCustomization()));
        Assert.False(shop.Owns(SkinPartGroup.Helmet, 0));
        // The refused helmet stays on the avatar until the reset, which brings back the saved look
        // with its default hair.
        Answered(Done(shop.ResetSkin()));
        Assert.Equal(SkinPartGroup.Default, shop.Look.SkinParts[0].Group);
    }

    [Fact]
    public void A_prize_shows_who_gives_it_and_cannot_be_bought()
    {
        var shop = Enter();
        var helmets = new SkinPartCustomizationBehavior(shop, SkinPartType.Hair);
        // ItemsOf takes the place of a group in the list for this body part, not the group itself,
        // so the place is looked up first.
        var group = OrvoDatabase.Instance.GetCharacterCustomizationGroups(SkinType.Male, SkinPartType.Hair).FindIndex(static group =>
            group.group == SkinPartGroup.Helmet);
        Assert.Equal([null, null, LockedBy.Collection, null], helmets.ItemsOf(group).Select(static offer => offer.Lock?.By));
        Answered(Done(shop.SetPartSkin(SkinPartType.Hair, SkinPartGroup.Helmet, 1)));
        Assert.Equal(LockedBy.Collection, helmets.Lock?.By);
        // Adding the helmet to the owned parts, with no purchase, is enough to lift the lock.
        shop.CurrentSkinPartDatas.Add(new SkinPartData(SkinPartGroup.Helmet, 1));
        Assert.Null(helmets.Lock);
    }

    [Fact]
    public void What_is_new_is_marked_until_the_player_has_looked_at_it()
    {
        var hats = new SkinPartCustomizationBehavior(Enter(), SkinPartType.Hair);
        Assert.False(hats.HasNews);
        var groups = OrvoDatabase.Instance.GetCharacterCustomizationGroups(SkinType.Male, SkinPartType.Hair);
        var helmets = groups.FindIndex(static group => group.group == SkinPartGroup.Helmet);
        var helmet = groups[helmets].items[0];
        helmet.newItem = true;
        // Of all the hair groups, just the one that holds the marked helmet may report news.
        Assert.Equal([helmets], Enumerable.Range(0, groups.Count).Where(hats.HasNewsIn));
        hats.ItemsOf(helmets).First(static offer => offer.IsNew).MarkSeen();
        Assert.False(hats.HasNews);
        // The item belongs to the shared database and not to this shop, so the mark is taken off
        // by hand.
        helmet.newItem = false;
    }

    [Fact]
    public void Another_picture_on_a_shirt_shows_at_once_and_costs_nothing()
    {
        var shop = Enter();
        // A new player's first shirt may show any picture.
        shop.SelectedConfig.SkinParts[Body].TextureIndex = 0;
        Answered(Done(shop.ResetSkin()));
        var shirt = new SkinPartCustomizationBehavior(shop, SkinPartType.Body);
        Assert.Contains(shirt.Channels, static channel => channel is { paintType: PaintType.Texture, atlas: "Prints" });
        shirt.Print(9);
        // The print is drawn by the last material of the body's renderer. Its offset is counted in
        // picture steps: two to the right, and minus one for the second row, as rows run
        // downwards.
        var shown = shop.Avatar.Body!.SkinMeshRenderers[Body].Materials[^1].GetOffset("_MainTex");
        // The third picture of the second row.
        Assert.Equal(new Vector2(2, -1) * new MaterialData().textureOffset, shown);
        Assert.True(shirt.HasChanges);
        Assert.Empty(shirt.GetCurrentPrices());
        Assert.True(Answered(shirt.ApplyCustomization()));
        Assert.Equal(9, Wardrobe.Now.Looks!.Configs[0].SkinParts[Body].TextureIndex);
    }

    private static CharacterShopController Enter()
    {
        // The shop is played for one frame before it is fetched through Instance.
        CharacterShopController.Create(new SceneObject("Stage").Transform);
        Play();
        return CharacterShopController.Instance!;
    }

    /// <summary>
    /// Answered hands back a task's result, so a task without one is given true. If the work fails,
    /// the await passes its exception on.
    /// </summary>
    private static async Task<bool> Done(Task task)
    {
        await task;
        return true;
    }
}
