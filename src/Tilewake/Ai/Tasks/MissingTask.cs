/*
 * Collects the tasks whose constructor parameters are all registered, and fills each remaining
 * name in TaskNames with a task that fails, so that a tree can still refer to it.
 */
using Autofac;
using Serilog;

namespace Tilewake.Ai;

/// <summary>Stands for a task whose services are not written yet: nobody can do it.</summary>
public sealed class MissingTask(string name) : AActionTask(name)
{
    protected override ETaskStatus OnUpdate(GameEntity entity) => ETaskStatus.Failure;

    public static IEnumerable<AActionTask> MakeAll(IComponentContext context)
    {
        // This class itself is left out, as its name comes from the list below and not from the
        // container.
        var tasks = typeof(AActionTask).Assembly.GetTypes()
            .Where(type => type.IsAssignableTo(typeof(AActionTask)) && !type.IsAbstract && type != typeof(MissingTask)
                && type.GetConstructors()[0].GetParameters().All(parameter => context.IsRegistered(parameter.ParameterType)))
            .Select(type => (AActionTask)context.Resolve(type)).ToList();
        // Expects every public field of TaskNames to be a string constant.
        var names = typeof(TaskNames).GetFields().Select(field => (string)field.GetRawConstantValue()!);
        var missing = names.Except(tasks.Select(task => task.Name)).ToArray();
        if (missing.Length > 0) Log.Debug("[MissingTask] Nobody can do {Missing} yet", missing);
        return [.. tasks, .. missing.Select(name => new MissingTask(name))];
    }
}
