using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Props;

// Trucks that sell food. Their cab looks along x, their counter along z.
internal static partial class PropShop
{
    private static Prop FoodTruck(int seed)
    {
        // Tacos, pizza, noodles, doughnuts and bakery, by their numbers among the narrow posters.
        int[] signs = [13, 2, 7, 8, 4];
        return Prop.Make(Sight.Dressing, clay => Build(clay, true), clay => Build(clay, false)) with
        { Solid = new Vector3(5.9f, 2.8f, 2.2f), Surface = "Metal", Radius = 3, Lamp = new Vector3(-0.6f, 2.5f, 2.4f), LampRange = 12 };

        void Build(Clay clay, bool isNear)
        {
            clay.Add(StreetCar.Polished(new FoodTruckBody(seed, isNear).Mesh), Matrix4x4.Identity, "#FFFFFF")
                .Box("#3A2A22", new Vector3(-0.6f, 2.05f, 1.06f), new Vector3(3, 1, 0.04f))
                .Box("#E9E4D6", new Vector3(-0.6f, 1.5f, 1.3f), new Vector3(3.1f, 0.07f, 0.5f));
            for (var i = 0; i < 5; i++)
                clay.Box(i % 2 == 0 ? "#F3EDDF" : Cloths[seed], new Vector3(i * 0.64f - 1.88f, 2.78f, 1.55f), new Vector3(0.64f, 0.05f, 1.1f), 0, 12);
            clay.Of("Lamps").Box("#FFE2B0", new Vector3(-0.6f, 2.45f, 1.1f), new Vector3(2.8f, 0.1f, 0.05f));
            // Its name is on both sides, on boards that hang before the band round the truck.
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                clay.At(new Vector3(1.45f, 1.75f, side * 1.05f), side < 0 ? 180 : 0).Of("Posters")
                    .Add(Posters.Narrow(signs[seed], 0.62f, 2.4f), Matrix4x4.CreateTranslation(0, 0, 0.045f), "#FFFFFF");
                if (isNear) clay.Of("Plain").Box("#3A2A22", Vector3.Zero, new Vector3(0.62f, 2.4f, 0.07f));
            }
        }
    }
}
