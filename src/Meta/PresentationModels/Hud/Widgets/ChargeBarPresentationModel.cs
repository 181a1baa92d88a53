using Engine.UI;
using Pexa.Generated;

namespace Pexa.Meta.PresentationModels;

public enum ChargeSpendType
{
    Default,
    Animated,
}

public readonly record struct ChargeSpendData(ChargeSpendType ChargeSpendType, bool IsActive);

/// <summary>Shows how often an item can still be used, with one cell for each use.</summary>
public interface IChargeBarPresentationModel
{
    IReadOnlyList<EquippedItemChargePresentationModel> Charges { get; }
    void SetProgress(int progress, ChargeSpendType type);
}

public sealed class ChargeBarPresentationModel(ItemType itemType, int maxValue, RectTransform? root)
    : IChargeBarPresentationModel
{
    int _currentValue = -1;

    public IReadOnlyList<EquippedItemChargePresentationModel> Charges { get; } =
    [
        .. Enumerable
            .Range(0, Math.Max(0, maxValue))
            .Select(_ => new EquippedItemChargePresentationModel(itemType, root)),
    ];

    public void SetProgress(int progress, ChargeSpendType type)
    {
        if (progress == _currentValue)
            return;
        _currentValue = progress;
        for (var i = 0; i < Charges.Count; i++)
            Charges[i].Enable(i < progress, type);
    }
}

public sealed class EquippedItemChargePresentationModel(ItemType itemType, RectTransform? root)
    : IPoolablePresentationModel
{
    readonly ReactiveProperty<ChargeSpendData?> _isActive = new();

    public PoolableComponentType Type => PoolableComponentType.EquippedItemCharge;
    public ItemType ItemType => itemType;

    /// <summary>The element that contains the charge while its animation shows it being spent.</summary>
    public RectTransform? Root => root;
    public IReadOnlyReactiveProperty<ChargeSpendData?> IsActive => _isActive;

    public void Enable(bool enable, ChargeSpendType type)
    {
        if (_isActive.Value?.IsActive != enable)
            _isActive.Value = new ChargeSpendData(type, enable);
    }
}
