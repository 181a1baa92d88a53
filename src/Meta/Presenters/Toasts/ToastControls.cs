namespace Pexa.Meta.Presenters.Common;

/// <summary>A passing line. Its template says how it comes and goes.</summary>
public abstract class BaseToastControl : BaseControl<IToastModel>
{
    public LabelControl Title { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) => Title.SetBinding(Model.LabelModel);
}

/// <summary>Lies in the lower middle, or right above the highest <see cref="ToastFloor"/>.</summary>
public sealed class ShadowToastControl : BaseToastControl
{
    const float HalfHeight = 40;

    readonly List<ToastFloor> _floors = [];
    float? _usual;

    protected override void OnLateFrame(in FrameTime time)
    {
        var rect = Object.Get<RectTransform>()!;
        var usual = _usual ??= rect.AnchoredPosition.Y;
        _floors.Clear();
        foreach (var obj in Stage.Objects)
            obj.FindAll(_floors);
        _floors.RemoveAll(floor => !floor.IsRunning);
        var screen = Object.Parent!.Get<RectTransform>()!.Size.Y;
        var height = _floors.Count == 0 ? usual : _floors.Max(floor => floor.Height) + HalfHeight - screen / 2;
        rect.AnchoredPosition = rect.AnchoredPosition with { Y = height };
    }
}

/// <summary>On each screen: what toasts must not cover there.</summary>
public sealed class ToastFloor : SceneBehaviour
{
    /// <summary>How far up from the lower edge that reaches.</summary>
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
