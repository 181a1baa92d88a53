namespace Pexa.Meta.Presenters.Common;

/// <summary>A passing line. Its template says how it comes and goes.</summary>
public abstract class BaseToastControl : BaseControl<IToastModel>
{
    public LabelControl Title { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) => Title.SetBinding(Model.LabelModel);
}

public sealed class ShadowToastControl : BaseToastControl;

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
