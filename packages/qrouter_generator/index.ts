export * from '#packages/qrouter_generator/page_arguments.ts'
export { QException } from '#packages/qrouter_generator/q_exception.ts'
export {
  type Interceptor,
  QNavigator,
  type RoutedPage,
} from '#packages/qrouter_generator/q_navigator.ts'
