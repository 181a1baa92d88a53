using Pexa.Generated;

namespace Pexa.Client.UI.BattleUI;

/// <summary>The held item and what is left of it, with times in seconds. The default value is the empty hand.</summary>
public readonly record struct ItemModel(
    ItemType ItemType,
    ItemProgressBarVisualData VisualData,
    int Charges,
    int MaxCharges,
    float Time,
    float MaxTime
)
{
    public bool ProgressFromTimer => MaxCharges == 0 && MaxTime > 0;
}
