using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

public sealed class PlacePictureTests : WholeGame
{
    [Fact]
    public void Every_place_is_loaded_under_a_picture_of_its_own()
    {
        string[] places = [.. MapWorkshop.Maps, OrvoSettings.Instance.GarageSceneNameIgnoreRoulette, OrvoSettings.Instance.rouletteSceneName];
        var pictures = places.Select(static place => Assets.Load<Sprite>("PlacePictures/" + place)).ToHashSet();
        Assert.DoesNotContain(null, pictures);
        Assert.Equal(places.Length, pictures.Count);
    }
}
