Pod::Spec.new do |s|
  s.name           = 'DevicePolicy'
  s.version        = '1.0.0'
  s.summary        = 'Settings of managed phones, crash notes and the container shared with extensions'
  s.license        = 'UNLICENSED'
  s.author         = 'Wendro'
  s.homepage       = 'https://example.com'
  s.platforms      = { :ios => '16.4' }
  s.swift_version  = '5.9'
  s.source         = { :path => '.' }
  s.static_framework = true

  s.dependency 'ExpoModulesCore'

  s.source_files = '**/*.{h,m,swift}'
  s.pod_target_xcconfig = { 'DEFINES_MODULE' => 'YES' }
end
