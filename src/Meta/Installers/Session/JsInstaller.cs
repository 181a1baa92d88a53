using System.Reflection;
using JSBridge;
using JsTools;
using Kestro.Json;
using Newtonsoft.Json.Serialization;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform.Ab;
using Pexa.Platform.Js;
using Pexa.Platform.Js.Converters;
using Pexa.Platform.Js.Utils;

namespace Pexa.Meta.Installers;

/// <summary>Runs the rule scripts of the current archive during the installation, because later steps already use them.
/// If a script fails, the session doesn't start. A newer archive is used from the next session on.</summary>
[InstallIn(Contexts.Session, InstallStep.Rules)]
public sealed class JsInstaller(
    IAppSettings<JsEngineSettings> engineSettings,
    IConfigsProvider configs,
    IAbTagStorage abTags,
    IContextChangeBroadcaster scenes
) : Installer
{
    const string MainScript = "main.js";
    const string ScriptFolder = "scripts";
    const int PoolSize = 31;

    public override void InstallBindings()
    {
        var contracts = EnumDictionaryKeyContractResolver.Instance;
        var cleaner = new JSCacheCleaner();
        cleaner.SetDependencies(scenes);
        var cache = new JsCache(new JsDefaultCachingPolicy(engineSettings.Settings?.NonCachedFunctionsList), cleaner);
        var engine = new JsExecutorFactory(contracts).CreateNewJsExecutor(cache, PoolSize, PoolSize, PoolSize);
        var rules = new JSExecutor(
            engine,
            new ZipArchiveScriptProvider(configs, ScriptFolder, abTags.AbTag),
            MainScript
        );

        Container.Given<IContractResolver>(contracts);
        Container.Single(_ => cache).AsInterfaces().AndSelf().Eager();
        Container.Single(_ => rules).AsInterfaces().Eager();
        Container.Single<JsConverters>().AsSelf();
        if (engine.Engine is INativeJsEngine recorder)
            Container.Single<JsKeyLogger>().With(recorder).Eager();

        rules.ExecuteScripts();
        new JsLoggerBridge(engine).Initialize();
        Task.Run(() => PrepareArguments(contracts));
    }

    /// <summary>Prepares the conversion of argument records to JSON. That takes some milliseconds for each type, which
    /// would otherwise delay the first click on a screen. Any thread may do it.</summary>
    static void PrepareArguments(IContractResolver contracts)
    {
        var records = typeof(JsProgress)
            .Assembly.GetExportedTypes()
            .Where(type => type.IsValueType && type.IsDefined(typeof(JsArgumentAttribute)));
        foreach (var record in records)
        foreach (var member in ((JsonObjectContract)contracts.ResolveContract(record)).Properties)
            contracts.ResolveContract(member.PropertyType!);
    }
}
