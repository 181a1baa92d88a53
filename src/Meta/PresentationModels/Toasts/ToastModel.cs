namespace Pexa.Meta.PresentationModels;

public enum ToastNotificationType
{
    Default,
    LoginInfo,
}

/// <summary>A line that passes over the menus and blocks nothing.</summary>
public interface IToastModel
{
    ILabelModel LabelModel { get; }
    ToastNotificationType ToastType { get; }
}

/// <summary>No record: the view tells a repeated toast from a new one with the same words by its identity.</summary>
public sealed class ToastModel(ILabelModel labelModel, ToastNotificationType toastType = ToastNotificationType.Default)
    : IToastModel
{
    public ILabelModel LabelModel => labelModel;
    public ToastNotificationType ToastType => toastType;
}
