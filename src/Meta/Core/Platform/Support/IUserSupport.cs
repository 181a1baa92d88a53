namespace Pexa.Meta.Platform.Support;

/// <summary>Opens the help centre. All screens use this interface.</summary>
public interface IUserSupport
{
    void ShowFaq();
}
