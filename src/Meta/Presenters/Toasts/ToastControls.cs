namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Base of toasts, which are short messages that disappear by themselves. The template sets how they appear and
/// disappear.
/// </summary>
public abstract class BaseToastControl : BaseControl<IToastModel>
{
    public LabelControl Title { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) => Title.SetBinding(Model.LabelModel);
}

/// <summary>
/// A toast in the lower middle of the screen, or directly above the highest <see cref="ToastFloor"/>.
/// </summary>
public sealed class ShadowToastControl : BaseToastControl
{
    const float Gap = 4;

    readonly List<ToastFloor> _floors = [];
    float? _defaultY;

    public RectTransform Plate { get; set; } = null!;

    protected override void OnLateFrame(in FrameTime time)
    {
        var rect = Object.Get<RectTransform>()!;
        var defaultY = _defaultY ??= rect.AnchoredPosition.Y;
        _floors.Clear();
        foreach (var obj in Stage.Objects)
            obj.FindAll(_floors);
        _floors.RemoveAll(floor => !floor.IsRunning);
        var screen = Object.Parent!.Get<RectTransform>()!.Size.Y;
        var y = _floors.Count == 0 ? defaultY : _floors.Max(floor => floor.Height) + Gap + (Plate.Size.Y - screen) / 2;
        rect.AnchoredPosition = rect.AnchoredPosition with { Y = y };
    }
}

/// <summary>Marks the lower part of a screen that toasts must not cover.</summary>
public sealed class ToastFloor : SceneBehaviour
{
    /// <summary>Height of that part, measured from the lower edge of the screen.</summary>
    public float Height { get; set; }
}

public sealed class LoginToastControl : BaseToastControl;

public sealed class ToastControlFactory(
    IReadOnlyDictionary<ToastNotificationType, IFactory<BaseToastControl>> factories
) : IFactory<IToastModel, BaseToastControl>
{
    public BaseToastControl Create(IToastModel toastModel)
    {
        if (!factories.TryGetValue(toastModel.ToastType, out var factory))
            throw new ArgumentOutOfRangeException(toastModel.ToastType.ToString());
        var toast = factory.Create();
        toast.SetBinding(toastModel);
        return toast;
    }
}
