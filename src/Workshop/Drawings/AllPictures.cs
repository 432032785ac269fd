namespace Orvo.Workshop.Drawings;

/// <summary>Offers the signs and pictures that this folder draws by the names under which the game asks for them.</summary>
public static class AllPictures
{
    public static void Register()
    {
        Assets.Add("Career/CareerRank_Atlas", CareerPictures.MakeAtlas);
        Assets.AddFolder("Cards", CardPictures.Make);
        Assets.AddFolder("Cocktails", CocktailPictures.Make);
        Assets.AddFolder("ClanBackgrounds", ClanPictures.Shape);
        Assets.AddFolder("ClanLogos", ClanPictures.Logo);
        Assets.AddFolder("ClanRanks", ClanPictures.Rank);
        Assets.AddFolder("Emoji", EmojiPictures.Make);
        Assets.AddFolder("Markers", MarkerPictures.Make);
        ScreenPictures.Register();
        // The same signs serve for the pickups on the road and for the notes over a car that took one.
        Assets.AddFolder("NewBoosters/Sprites/Boosters/BoosterIcons", BoosterPictures.Make);
        Assets.AddFolder("NewBoosters/Sprites/ForCarNotifications", BoosterPictures.Make);
        Assets.Add("watermark", static () => PhotoSigns.Make(Color.Hex("#10151D")));
        Assets.Add("watermark_white", static () => PhotoSigns.Make(Color.White));
        Assets.AddFolder("VelmoraArts", VelmoraPictures.Make);
    }
}
