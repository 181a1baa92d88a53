using System.Collections.Frozen;

namespace Pexa.Common.Gameplay.Collectables;

/// <summary>Singleton with the value and effect of each kind of collectable.</summary>
public struct CollectablesCommonDataTable : IComponent
{
    public CollectablesCommonDataTableBlob? ItemsCommonDataBlobAssetRef;

    public readonly bool TryGetItemCommonData(CollectablesType type, out CollectablesCommonData commonData)
    {
        commonData = default;
        return ItemsCommonDataBlobAssetRef != null
            && ItemsCommonDataBlobAssetRef.CoinCommonData.TryGetValue((int)type, out commonData);
    }
}

public sealed record CollectablesCommonDataTableBlob(FrozenDictionary<int, CollectablesCommonData> CoinCommonData);

public struct CollectablesCommonData
{
    public ImpactEffectActionPreset CollectEffect;

    /// <summary>Only the player who collected it sees the effect.</summary>
    public bool DontPlayForOthers;
    public int Value;
}
