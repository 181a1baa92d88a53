namespace Pexa.Meta.PresentationModels;

public sealed record RaritySettings(
    int RarityId,
    string NameAlias,
    Color MainColor,
    Color LightColor,
    Vector3 CardPatternScale,
    string HiddenHeroCardSpritePath
);

public sealed record RarityConfig(RaritySettings[] Rarities)
{
    /// <summary>Returns the settings of a rarity. An unknown rarity is logged, and gets those of the first.</summary>
    public RaritySettings GetRaritySettings(int rarityId)
    {
        foreach (var rarity in Rarities)
            if (rarity.RarityId == rarityId)
                return rarity;
        Log.Error($"Rarity with id {rarityId} not found");
        return Rarities[0];
    }
}
