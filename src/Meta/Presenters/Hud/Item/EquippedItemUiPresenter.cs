/*
 * Turns a stream of item updates into one panel. OnUpdateItemInfo compares the held type with that
 * of _item: the same type only updates the progress, None hides the panel, and another type gets a
 * new model in Show. Changes of the input device are passed on to _item too, so it has to be null
 * while nothing is held.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Generated;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>
/// Shows the panel of an item when the hero picks it up, and hides it when the hero's hands are empty.
/// </summary>
public sealed class EquippedItemUiPresenter : UIElementBase
{
    IEquippedItemInfoEventReceiver _receiver = null!;
    IEquippedItemPanelPresentationModelFactory _factory = null!;
    IInputDeviceDetector _devices = null!;
    EquippedItemPanelPresentationModel? _item;

    public EquippedItemPanelControl Panel { get; set; } = null!;
    public WeaponBarAnimator Animator { get; set; } = null!;

    /// <summary>Parent of spent charges while they fly.</summary>
    public RectTransform AnimationRoot { get; set; } = null!;

    bool IsTouch => _devices.CurrentDeviceType.Value == InputDeviceType.Touch;

    public void SetDependency(
        IEquippedItemInfoEventReceiver receiver,
        IEquippedItemPanelPresentationModelFactory factory,
        IInputDeviceDetector devices
    )
    {
        _receiver = receiver;
        _factory = factory;
        _devices = devices;
    }

    protected override void OnAwake() => Panel.Object.Active = false;

    protected override void OnStart()
    {
        OnDestroyDisposables.Add(_receiver.Items().Subscribe(OnUpdateItemInfo));
        OnDestroyDisposables.Add(_devices.CurrentDeviceType.Subscribe(_ => _item?.SetMobileControlsState(IsTouch)));
    }

    void OnUpdateItemInfo(ItemModel held)
    {
        // No model counts as None, so an update with empty hands ends here without effect instead
        // of playing the hide animation again.
        if (held.ItemType == (_item?.ItemType ?? ItemType.None))
            _item?.SetProgress(held, ChargeSpendType.Animated);
        else if (held.ItemType == ItemType.None)
        {
            // Dropped at once, although the panel stays active until the animation calls back. The
            // same item picked up again therefore gets a new model.
            _item = null;
            Animator.AnimateHide(withDelay: true, () => Panel.Object.Active = false);
        }
        else
            Show(held);
    }

    void Show(in ItemModel held)
    {
        _item = _factory.Create(held, AnimationRoot);
        _item.SetMobileControlsState(IsTouch);
        // The model is filled before it is bound, so the panel appears with the right values.
        // Default marks this as the starting state, not as charges spent just now.
        _item.SetProgress(held, ChargeSpendType.Default);
        Panel.SetBindingAndSetActive(_item);
        Animator.AnimateShow();
    }
}
