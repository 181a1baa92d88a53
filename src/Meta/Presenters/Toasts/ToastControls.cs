namespace Pexa.Meta.Presenters.Common;

/// <summary>A passing line. Its template says how it comes and goes.</summary>
public abstract class BaseToastControl : BaseControl<IToastModel>
{
    public LabelControl Title { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) => Title.SetBinding(Model.LabelModel);
}

/// <summary>Lies in the lower middle, but above a <see cref="ToastFloor"/>.</summary>
public sealed class ShadowToastControl : BaseToastControl
{
    const float HalfHeight = 40;

    float? _usual;

    protected override void OnLateFrame(in FrameTime time)
    {
        var rect = Object.Get<RectTransform>()!;
        var usual = _usual ??= rect.AnchoredPosition.Y;
        var lowest = Stage.Find<ToastFloor>() is { IsRunning: true } floor
            ? floor.Height + HalfHeight - Object.Parent!.Get<RectTransform>()!.Size.Y / 2
            : usual;
        rect.AnchoredPosition = rect.AnchoredPosition with { Y = Math.Max(usual, lowest) };
    }
}

/// <summary>On a screen that has something to read along its lower edge.</summary>
public sealed class ToastFloor : SceneBehaviour
{
    /// <summary>How far up that reaches.</summary>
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
