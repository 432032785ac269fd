namespace Orvo.Game.Data;

/// <summary>What a result has earned. Better medals have greater values.</summary>
public enum Medal
{
    None,
    Bronze,
    Silver,
    Gold,
}

/// <summary>Medals as numbers, for tables, for what is stored, and for what others are told.</summary>
public static class MedalNumbers
{
    extension(Medal medal)
    {
        /// <summary>0 gold, 1 silver, 2 bronze, -1 none: so matches and the server count.</summary>
        public int FromGold => medal == Medal.None ? -1 : Medal.Gold - medal;

        /// <summary>0 bronze, 1 silver, 2 gold, -1 none: so the street's rewards and the player's records count.</summary>
        public int FromBronze => medal - Medal.Bronze;

        /// <summary>The medal to show. Whoever has none sees the first that he can earn.</summary>
        public Medal OrBronze => medal == Medal.None ? Medal.Bronze : medal;

        /// <param name="place">From 0.</param>
        public static Medal AtPlace(int place) => place is >= 0 and < 3 ? Medal.Gold - place : Medal.None;

        /// <param name="row">0 for bronze, -1 for none.</param>
        public static Medal InRow(int row) => Medal.Bronze + row;
    }
}
