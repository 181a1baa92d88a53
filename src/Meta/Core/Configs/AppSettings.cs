namespace Pexa.Meta.Configs;

public interface IAppSettings<out T>
{
    /// <summary>The settings, which are read at the first access. If their entry in the archive is missing or invalid,
    /// the value is null, and each access logs an error.</summary>
    T Settings { get; }
}

public abstract class AppSettingsBase<T>(IConfigsProvider configProvider, string configPath) : IAppSettings<T>
    where T : class
{
    T? _config;

    public T Settings => _config ??= TryLoad()!;
    protected IConfigsProvider ConfigProvider => configProvider;
    protected string ConfigPath => configPath;

    protected abstract T? Load();

    T? TryLoad()
    {
        try
        {
            var loaded = Load();
            if (loaded == null)
                Log.Error($"Config from archive at path '{ConfigPath}' not found!");
            return loaded;
        }
        catch (Exception error)
        {
            Log.Error($"Can't load config: {typeof(T).Name} from path: {ConfigPath}. Error: {error}");
            return null;
        }
    }
}

public sealed class AppSettingsJson<T>(IConfigsProvider configProvider, string path, ConfigSubDirType subDirType)
    : AppSettingsBase<T>(configProvider, path)
    where T : class
{
    protected override T? Load() => ConfigProvider.LoadJson<T>(ConfigPath, subDirType);
}

/// <param name="cast">Converts the entry. It is also called, with null, if the entry is missing.</param>
public sealed class AppSettingsJson<TSource, TDest>(
    IConfigsProvider configProvider,
    Func<TSource?, TDest> cast,
    string path,
    ConfigSubDirType subDirType
) : AppSettingsBase<TDest>(configProvider, path)
    where TDest : class
{
    protected override TDest Load() => cast(ConfigProvider.LoadJson<TSource>(ConfigPath, subDirType));
}

public class TextAppSettings(IConfigsProvider configProvider, string configPath)
    : AppSettingsBase<string>(configProvider, configPath)
{
    protected override string? Load() => ConfigProvider.LoadText(ConfigPath);
}
