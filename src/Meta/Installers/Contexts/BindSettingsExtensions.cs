namespace Pexa.Meta.Installers;

/// <summary>Binds entries of the configuration archive as <see cref="IAppSettings{T}"/>.</summary>
public static class BindSettingsExtensions
{
    public static Binding BindJsonAppSetting<T>(
        this Container container,
        string path,
        ConfigSubDirType folder = ConfigSubDirType.FromSettings
    )
        where T : class =>
        container.Single<IAppSettings<T>>(c => new AppSettingsJson<T>(c.Get<IConfigsProvider>(), path, folder));

    public static Binding BindJsonAppSetting<TJson, T>(
        this Container container,
        string path,
        Func<TJson?, T> convert,
        ConfigSubDirType folder = ConfigSubDirType.FromSettings
    )
        where T : class =>
        container.Single<IAppSettings<T>>(c => new AppSettingsJson<TJson, T>(
            c.Get<IConfigsProvider>(),
            convert,
            path,
            folder
        ));

    /// <summary>Binds an entry whose path is defined in <see cref="ArchivePath"/>.</summary>
    public static Binding BindJsonAppSetting<T>(
        this Container container,
        Func<ArchivePath, string> archivePathResolver,
        ConfigSubDirType folder
    )
        where T : class =>
        container.Single<IAppSettings<T>>(c => new AppSettingsJson<T>(
            c.Get<IConfigsProvider>(),
            archivePathResolver(c.Get<ArchivePath>()),
            folder
        ));

    /// <summary>Binds a text entry whose path is defined in <see cref="ArchivePath"/>.</summary>
    public static Binding BindConfigFromArchive<T>(
        this Container container,
        Func<ArchivePath, string> archivePathResolver
    )
        where T : TextAppSettings =>
        container.Single(c => c.Make<T>(archivePathResolver(c.Get<ArchivePath>()))).AsInterfaces();

    /// <summary>Binds an entry so that the settings themselves can be injected too. They are read when the container
    /// starts.</summary>
    public static void BindJsonAppSettingNonLazy<T>(
        this Container container,
        string path,
        ConfigSubDirType folder = ConfigSubDirType.FromSettings
    )
        where T : class
    {
        container.BindJsonAppSetting<T>(path, folder);
        container.Single(c => c.Get<IAppSettings<T>>().Settings).Eager();
    }
}
