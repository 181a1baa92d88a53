namespace Pexa.Meta.Installers;

/// <summary>Binds the views of toasts, with a pool for each type. A pool is filled when its first toast is
/// shown.</summary>
[InstallIn(Contexts.Scenes, InstallStep.Last)]
public sealed class ToastInstaller(MenuTables tables) : Installer
{
    public override void InstallBindings()
    {
        var toasts = Container.Factories<ToastNotificationType, BaseToastControl>();
        foreach (var (type, template) in tables.Toasts)
            toasts.Add(type).FromPool<BaseToastControl>(Container, 1, template, eager: false);
        Container.Single<ToastControlFactory>();
    }
}
